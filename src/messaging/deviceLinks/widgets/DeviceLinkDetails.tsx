import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { dayAndTime } from '@/core/format';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { platformLabel } from '../records';

interface DeviceLinkDetailsProps {
  record: { platform: string; createdAt: string; expiresAt: string; status: string };
}

function useSeconds(): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, []);
  return now;
}

function timeLeft(expiresAt: string, now: number): string {
  const seconds = Math.max(0, Math.ceil((Date.parse(expiresAt) - now) / 1000)) || 0;
  return seconds > 0 ? `${Math.ceil(seconds / 60)} min` : 'Expired';
}

const localTime = (date: string): string => dayAndTime(date) || 'Unavailable';

const inWords = (status: string): string => {
  const words = status.replace(/_/g, ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
};

export function DeviceLinkDetails({ record }: DeviceLinkDetailsProps) {
  const now = useSeconds();
  return (
    <View style={styles.card}>
      <Detail name="Device" value={platformLabel(record.platform)} />
      <Detail name="Requested" value={localTime(record.createdAt)} />
      <Detail name="Approximate location" value="Unavailable" />
      <Detail name="Expires" value={timeLeft(record.expiresAt, now)} />
      <Detail name="Status" value={inWords(record.status)} isLit />
    </View>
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
  card: { gap: space.m, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
  row: { flexDirection: 'row', gap: space.l },
  value: { flex: 1 },
});
