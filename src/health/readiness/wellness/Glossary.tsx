import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { PanelCard } from '../../widgets/PanelCard';
import { GLOSSARY } from './texts';

export function Glossary() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <PanelCard title="WHAT DO THESE MEAN?" isOpen={isOpen} onPress={() => setIsOpen(!isOpen)}>
      {isOpen &&
        GLOSSARY.map(({ term, text }) => (
          <View key={term} style={styles.entry}>
            <AppText type="bodyStrong">{term}</AppText>
            <AppText type="small" color="soft">
              {text}
            </AppText>
          </View>
        ))}
    </PanelCard>
  );
}

const styles = StyleSheet.create({ entry: { gap: space.xs } });
