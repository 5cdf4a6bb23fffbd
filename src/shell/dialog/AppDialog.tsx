/*
 * Draws one dialog request as a card over a scrim, with a button for each entry. An answer takes
 * one of two paths: a pressed button gives a haptic pulse, closes the dialog and runs its own
 * action, while the scrim or a close request from the layer closes it silently and runs the cancel
 * action, if there is one. Both close first, so an action finds the store free for another dialog.
 */
import { ScrollView, StyleSheet, View } from 'react-native';

import { hapticImpact, hapticWarning } from '../haptics';
import { color, radius, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Eased } from '../widgets/look/Eased';
import { PillButton, pillLooks } from '../widgets/buttons/PillButton';
import { Scrim } from '../widgets/layers/Scrim';
import { TopLayer } from '../widgets/layers/TopLayer';
import type { AppDialogButton, AppDialogRequest } from './appAlert';

interface AppDialogProps {
  config: AppDialogRequest;
  close(): void;
}

const looks = {
  default: { ...pillLooks.solid, pressedGround: undefined },
  /** One light shows the way; what else can be done stands back. */
  further: pillLooks.tonal,
  cancel: pillLooks.text,
  destructive: pillLooks.danger,
};

export function AppDialog({ config, close }: AppDialogProps) {
  const { title, message, buttons } = config;
  // A button without a style counts as a default one.
  const isPlain = ({ style = 'default' }: AppDialogButton) => style === 'default';
  // Is -1 when no button is plain; then no index needs the further look.
  const first = buttons.findIndex(isPlain);
  // Only the first plain button keeps the solid look. Two plain buttons and a cancel one become
  // solid, tonal and text, and a style without an entry in the table falls back to the default
  // look.
  const lookOf = (button: AppDialogButton, index: number) =>
    looks[isPlain(button) && index !== first ? 'further' : (button.style ?? 'default')] ?? looks.default;

  // The action comes last: it may open the next dialog.
  const press = (button: AppDialogButton) => {
    if (button.style === 'destructive') hapticWarning();
    else hapticImpact();
    close();
    button.onPress?.();
  };
  // Without a cancel button this only closes, so leaving a dialog never counts as agreeing to one
  // of its other buttons.
  const dismiss = () => {
    close();
    buttons.find((button) => button.style === 'cancel')?.onPress?.();
  };

  return (
    <TopLayer onRequestClose={dismiss} label={title}>
      <View style={styles.layer}>
        <Scrim onPress={dismiss} />
        <Eased at={1} enters="quad" opacity={[0, 1]} scale={[0.94, 1]} style={styles.card}>
          <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
            <View style={styles.texts}>
              <AppText type="head" role="heading" align="center">
                {title}
              </AppText>
              {!!message && (
                <AppText color="soft" align="center">
                  {message}
                </AppText>
              )}
            </View>
            {buttons.map((button, index) => (
              <PillButton
                key={index}
                label={button.text}
                look={lookOf(button, index)}
                height={48}
                type="bodyStrong"
                side={space.l}
                stretch
                onPress={() => press(button)}
              />
            ))}
          </ScrollView>
        </Eased>
      </View>
    </TopLayer>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl },
  card: {
    width: '100%',
    maxWidth: 400,
    maxHeight: '100%',
    borderRadius: radius.sheet,
    backgroundColor: color.raised,
  },
  scroller: { flexGrow: 0 },
  content: { gap: space.s, padding: space.l },
  texts: { gap: space.s, paddingTop: space.s, paddingBottom: space.m, paddingHorizontal: space.s },
});
