import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';

/** Says what went wrong, above the button that was pressed. Takes no room while there is nothing to say. */
export function ErrorBox({ message }: { message?: string | null }) {
  if (!message) return null;
  return (
    <View role="alert" style={styles.box}>
      <AppText type="small" color="bad" align="center">
        {message}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { padding: space.m, borderRadius: radius.inner, backgroundColor: color.badGround },
});
