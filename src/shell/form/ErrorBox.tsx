import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { useNoteProblem } from './useSteadyButton';

/** Says what went wrong, above the button that was pressed. Takes no room while there is nothing to say. */
export const ErrorBox = ({ message }: { message?: string | null }) => (message ? <Box message={message} /> : null);

function Box({ message }: { message: string }) {
  useNoteProblem();
  return (
    <View role="alert" accessibilityLiveRegion="assertive" style={styles.box}>
      <AppText type="small" color="bad" align="center">
        {message}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { padding: space.m, borderRadius: radius.inner, backgroundColor: color.badGround },
});
