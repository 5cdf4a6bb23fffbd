/*
 * Shows a device-link request as a card of name and value rows. The end of the request goes
 * through useClock, which renders the card again as the minutes run down, and minutesLeft turns
 * the rest into the number shown. The status row comes from the record alone, so it does not
 * change when the time runs out.
 */
import { StyleSheet, View } from 'react-native';

import { dayAndTime } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import { endOf, platformLabel } from '../records';
import { minutesLeft, useClock } from '../useClock';

interface DeviceLinkDetailsProps {
  record: { platform: string; createdAt: string; expiresAt: string; status: string };
}

/**
 * Turns 'in_progress' into 'In progress': each underscore becomes a space, and only the first
 * letter is raised.
 */
const inWords = (status: string): string => {
  const words = status.replace(/_/g, ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
};

export function DeviceLinkDetails({ record }: DeviceLinkDetailsProps) {
  const end = endOf(record);
  // Rounds up, so 61 seconds read as 2 min, and 0 means that the end has come.
  const minutes = minutesLeft(end, useClock([end]));
  return (
    <Card>
      <Detail name="Device" value={platformLabel(record.platform)} />
      <Detail name="Requested" value={dayAndTime(record.createdAt) || 'Unavailable'} />
      <Detail name="Approximate location" value="Unavailable" />
      <Detail name="Expires" value={minutes > 0 ? `${minutes} min` : 'Expired'} />
      <Detail name="Status" value={inWords(record.status)} isLit />
    </Card>
  );
}

const Detail = ({ name, value, isLit }: { name: string; value: string; isLit?: boolean }) => (
  <View style={styles.row}>
    <AppText color="soft">{name}</AppText>
    <AppText type="bodyStrong" color={isLit ? 'accent' : 'text'} align="right" style={styles.value}>
      {value}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.l },
  value: { flex: 1 },
});
