import { useRef, useState, type ReactNode, type Ref } from 'react';
import { StyleSheet, TextInput, View, type TextInputProps, type TextStyle } from 'react-native';

import { useTypeStyles } from '../fonts/typeface';
import { color, disabledOpacity, radius, size, space, type } from '../theme';
import { AppText } from './AppText';
import { Eased } from './look/Eased';
import { IconButton } from './IconButton';
import { Spinner } from './Spinner';
import { useAutofilled } from './fields/useAutofilled';
import { useTextHeight } from './fields/useTextHeight';

export interface FieldProps extends Omit<TextInputProps, 'secureTextEntry' | 'style'> {
  label: string;
  /** An example of what to type, for as long as the label has moved out of its way. */
  placeholder?: string;
  value: string;
  onChangeText(text: string): void;
  /** A password: hidden until the eye is pressed. */
  secret?: boolean;
  /** Given where one eye is for several passwords: whether they can be read. */
  isShown?: boolean;
  /** Then only the field that is given this has the eye. */
  onShow?(isShown: boolean): void;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** Shows that an answer about the value is on its way. */
  busy?: boolean;
  /** For a search: the label goes when something is typed. */
  isSearch?: boolean;
  ref?: Ref<TextInput>;
}

export function Field({
  label,
  placeholder,
  secret,
  isShown: isGivenShown,
  onShow,
  leading,
  trailing,
  busy,
  isSearch,
  ref,
  onFocus,
  onBlur,
  ...input
}: FieldProps) {
  const typeStyles = useTypeStyles();
  const [isFocused, setIsFocused] = useState(false);
  const [isOwnShown, setIsOwnShown] = useState(false);
  const isShown = isGivenShown ?? isOwnShown;
  const show = isGivenShown === undefined ? setIsOwnShown : onShow;
  const own = useRef<TextInput>(null);
  const isAutofilled = useAutofilled(own);
  useTextHeight(own);
  const isLifted = !isSearch && (isFocused || isAutofilled || input.value !== '');

  const setRef = (element: TextInput | null) => {
    own.current = element;
    if (typeof ref === 'function') return ref(element);
    if (ref) ref.current = element;
  };

  return (
    <View style={[styles.field, input.editable === false && styles.off]}>
      <View style={styles.outline} />
      <Eased at={isFocused ? 1 : 0} opacity={[0, 1]} style={[styles.outline, styles.focused]} />
      {leading && <View style={styles.leading}>{leading}</View>}
      <View style={styles.middle}>
        <TextInput
          cursorColor={color.accent}
          selectionColor={color.accent}
          aria-label={label}
          {...input}
          ref={setRef}
          placeholder={isFocused ? placeholder : undefined}
          placeholderTextColor={color.muted}
          secureTextEntry={secret && !isShown}
          onFocus={(event) => {
            setIsFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setIsFocused(false);
            onBlur?.(event);
          }}
          style={[typeStyles.body, styles.input, input.multiline && styles.multiline]}
        />
        <View style={styles.labelPlace}>
          <Eased
            at={isLifted ? 1 : 0}
            translateY={[0, 1 - size.field / 2]}
            scale={[1, type.caption.fontSize / type.body.fontSize]}
            style={styles.label}
          >
            <Eased at={isLifted ? 1 : 0} opacity={[0, 1]} style={styles.notch} />
            {!(isSearch && input.value) && (
              <AppText aria-hidden numberOfLines={1} color={isFocused && !isSearch ? 'accent' : 'muted'}>
                {label}
              </AppText>
            )}
          </Eased>
        </View>
      </View>
      {busy && (
        <View style={styles.trailing}>
          <Spinner />
        </View>
      )}
      {trailing && <View style={styles.trailing}>{trailing}</View>}
      {secret && show && (
        <View style={styles.eye}>
          <IconButton
            icon={isShown ? 'eye-off-outline' : 'eye-outline'}
            label={isShown ? 'Hide password' : 'Show password'}
            color="muted"
            size={22}
            onPress={() => show(!isShown)}
          />
        </View>
      )}
    </View>
  );
}

/** From the field's edge to its text. */
const SIDE = 17;
/** The input keeps off the outline: a browser paints over its whole ground when it fills it in. */
const OUTLINE = 2;
/** A longer text scrolls in its field, so that the buttons of a dialog stay in sight above the keyboard. */
const MOST_LINES = 8;
/** So far the lifted label comes down into the field. Text that scrolls ends there. */
const LABEL_REACH = 10;

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: size.field,
    borderRadius: radius.field,
    backgroundColor: color.card,
  },
  off: { opacity: disabledOpacity },
  outline: {
    position: 'absolute',
    inset: 0,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.field,
    pointerEvents: 'none',
  },
  focused: { borderWidth: OUTLINE, borderColor: color.accent },
  leading: { paddingLeft: space.m },
  trailing: { paddingRight: space.l },
  eye: { paddingRight: 6 },
  middle: { flex: 1, alignSelf: 'stretch' },
  input: {
    flex: 1,
    minWidth: 0,
    margin: OUTLINE,
    paddingHorizontal: SIDE - OUTLINE,
    paddingVertical: 0,
    color: color.text,
    borderRadius: radius.field - OUTLINE,
    outlineWidth: 0,
  },
  multiline: {
    minHeight: 2 * size.field - 2 * LABEL_REACH,
    maxHeight: MOST_LINES * type.body.lineHeight + 2 * (space.l - LABEL_REACH),
    marginVertical: LABEL_REACH,
    paddingVertical: space.l - LABEL_REACH,
    textAlignVertical: 'top',
    // In a browser the field would keep its height; a phone's grows by itself.
    fieldSizing: 'content',
  } as TextStyle,
  labelPlace: {
    position: 'absolute',
    left: SIDE,
    right: SIDE,
    flexDirection: 'row',
    alignItems: 'center',
    height: size.field,
    pointerEvents: 'none',
  },
  label: { flexShrink: 1, transformOrigin: 'left center' },
  // Opens the outline where the label crosses it.
  notch: {
    position: 'absolute',
    top: '50%',
    left: -6,
    right: -6,
    height: 4.5,
    marginTop: -2,
    backgroundColor: color.card,
  },
});
