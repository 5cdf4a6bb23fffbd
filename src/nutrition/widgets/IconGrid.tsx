import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

interface IconGridProps<Name extends IconName> {
  icons: readonly Name[];
  chosen: string;
  onChoose(icon: Name): void;
}

/** Rows of eight, one of which stands for a meal or a section. */
export const IconGrid = <Name extends IconName>({ icons, chosen, onChoose }: IconGridProps<Name>) => (
  <View role="radiogroup" aria-label="Icon" style={styles.icons}>
    {icons.map((icon) => {
      const isChosen = icon === chosen;
      return (
        <Touchable
          key={icon}
          role="radio"
          aria-checked={isChosen}
          aria-label={icon.replaceAll('-', ' ')}
          onPress={() => onChoose(icon)}
          style={styles.icon}
        >
          <View style={[styles.disc, isChosen && styles.chosen]}>
            <Icon name={icon} size={22} color={isChosen ? 'accent' : 'soft'} />
          </View>
        </Touchable>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  icons: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -space.xs },
  icon: { width: '12.5%', height: size.touch, alignItems: 'center', justifyContent: 'center' },
  disc: { width: 38, height: 38, alignItems: 'center', justifyContent: 'center', borderRadius: radius.inner },
  chosen: { backgroundColor: color.accentGround },
});
