import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { ExercisePlaceholder } from '../widgets/ExercisePlaceholder';

/** Fills a player where there is neither film nor picture. Its children say what can be done about it. */
export function NoFilm({ message, children }: { message?: string | null; children?: ReactNode }) {
  return (
    <View style={styles.filling}>
      <ExercisePlaceholder iconSize={72} iconColor="high" style={styles.filling} />
      <View style={styles.content}>
        {message && (
          <AppText color="soft" align="center" style={styles.message}>
            {message}
          </AppText>
        )}
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  // Below the placeholder's sign, which stands in the middle.
  content: { position: 'absolute', top: '50%', left: 0, right: 0, alignItems: 'center', gap: space.m, marginTop: 60 },
  message: { maxWidth: 300 },
});
