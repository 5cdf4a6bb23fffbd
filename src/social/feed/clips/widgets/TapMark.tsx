import { StyleSheet, View } from 'react-native';

import { color, radius } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';

import { motions } from '../tapMarks';
import { Vanishing } from './Vanishing';

export type TapMeaning = 'pause' | 'play' | 'like';

/** Shows for a moment what a tap on a film has done. Give it a new `key` for each tap. */
export const TapMark = ({ meaning }: { meaning: TapMeaning }) => (
  <View style={styles.place}>
    <Vanishing motion={meaning === 'like' ? motions.burst : motions.flash}>
      {meaning === 'like' ? (
        <Icon name="heart" size={112} color="like" />
      ) : (
        <View style={styles.disc}>
          <Icon name={meaning} size={40} />
        </View>
      )}
    </Vanishing>
  </View>
);

const styles = StyleSheet.create({
  place: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  disc: {
    width: 80,
    height: 80,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
});
