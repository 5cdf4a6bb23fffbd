import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';
import { AppText } from './AppText';

/** Says what went wrong, above the button that was pressed. */
export function ErrorBox({ text }: { text: string }) {
  return (
    <View role="alert" style={styles.box}>
      <AppText type="small" color="bad" align="center">
        {text}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { padding: space.m, borderRadius: radius.inner, backgroundColor: color.badGround },
});
