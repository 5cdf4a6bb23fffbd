/*
 * Shows a card that starts closed and lists the glossary's terms at a press. The entries are
 * rendered only while it is open, and each term is also its React key, so no two may be the same.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { Card } from '@/shell/widgets/Card';
import { GLOSSARY } from './texts';

export function Glossary() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Card title="WHAT DO THESE MEAN?" isOpen={isOpen} onPress={() => setIsOpen(!isOpen)}>
      {isOpen &&
        GLOSSARY.map(({ term, text }) => (
          <View key={term} style={styles.entry}>
            <AppText type="bodyStrong">{term}</AppText>
            <AppText type="small" color="soft">
              {text}
            </AppText>
          </View>
        ))}
    </Card>
  );
}

const styles = StyleSheet.create({ entry: { gap: space.xs } });
