import type { TouchableProps } from '../Touchable.types';

type OnPress = TouchableProps['onPress'];

/**
 * For whatever leaves when it is pressed, such as a request that is accepted: the next one moves up under the finger, and
 * mustn't take the second tap. Gives the `onPress` that sees to it.
 */
export type UseTapGuard = (onPress: OnPress) => OnPress;
