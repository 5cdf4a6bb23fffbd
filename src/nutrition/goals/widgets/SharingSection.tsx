/*
 * Shows the switch that lets a coach see targets and progress. It keeps no state: the position
 * comes from `share`, and a tap only asks the owner to change it.
 */
import { appAlert } from '@/shell/dialog/appAlert';
import { SwitchRow } from '@/shell/widgets/rows/SettingRow';

import { Section } from '../../widgets/Section';

interface SharingSectionProps {
  share: boolean;
  /** Rejects when it stays as it was. */
  onChange(share: boolean): Promise<void>;
}

export const SharingSection = ({ share, onChange }: SharingSectionProps) => (
  <Section isLarge title="Share with my coach">
    <SwitchRow
      title={share ? 'Sharing is ON' : 'Sharing is OFF'}
      description="When on, your coach can see your targets, last-7-day adherence and weight trend — never individual diary entries. Off by default."
      value={share}
      onChange={(next) => {
        // The rejection is caught here because nothing awaits this handler.
        onChange(next).catch(() => appAlert('Error', 'Could not update sharing. Try again.'));
      }}
    />
  </Section>
);
