import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet } from 'react-native';

import { color, radius, space } from '../../theme';
import { Eased } from '../look/Eased';
import type { Ink } from '../look/ink';
import { Scrim } from './Scrim';
import { TopLayer } from './TopLayer';

export interface CenterCardProps {
  /** What the card is called by a screen reader. */
  label: string;
  /** The back key. */
  onClose(): void;
  /** A tap beside the card closes it as well. */
  closesOutside?: boolean;
  scrim: Ink;
  /** Lies over the dimmed screen and under the card. */
  behind?: ReactNode;
  children: ReactNode;
}

/** A card in the middle of the dimmed screen. Mount it only while it is open. */
export function CenterCard({ label, onClose, closesOutside, scrim, behind, children }: CenterCardProps) {
  return (
    <TopLayer onRequestClose={onClose} label={label}>
      <KeyboardAvoidingView behavior="padding" style={styles.layer}>
        <Scrim color={scrim} onPress={closesOutside ? onClose : undefined} />
        {behind}
        <Eased at={1} enters="quad" opacity={[0, 1]} scale={[0.94, 1]} style={styles.card}>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.scroller}
            contentContainerStyle={styles.content}
          >
            {children}
          </ScrollView>
        </Eased>
      </KeyboardAvoidingView>
    </TopLayer>
  );
}

const styles = StyleSheet.create({
  // The padding below is the keyboard's.
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingTop: space.xl, paddingHorizontal: space.xl },
  card: {
    flexShrink: 1,
    width: '100%',
    maxWidth: 400,
    marginBottom: space.xl,
    borderRadius: radius.sheet,
    backgroundColor: color.raised,
  },
  scroller: { flexGrow: 0 },
  content: { padding: space.l },
});
