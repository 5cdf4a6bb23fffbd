/*
 * Passes on a barcode from two sources, the camera and a text field, to the same onCode. While a
 * lookup runs both are shut: the camera is given no handler, and a typed code is ignored on
 * submit. The torch and closing go straight through to the scanner, and a busy note stands above
 * the field for as long as the lookup lasts.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CodeScanner, type CodeScannerProps } from '@/shell/scanner/CodeScanner';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Field } from '@/shell/widgets/Field';
import { IconButton } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';

import { FOOD_BARCODE_TYPES } from '../barcodes';

interface BarcodeScannerProps extends Pick<CodeScannerProps, 'torch' | 'onClose'> {
  onCode(code: string): void;
  /**
   * Owned by the caller, who has to turn it off again before another code is taken.
   */
  isLookingUp: boolean;
}

/** Reads the code of a packet, or takes it typed. */
export function BarcodeScanner({ onCode, isLookingUp, ...scanner }: BarcodeScannerProps) {
  const [typed, setTyped] = useState('');
  const submit = () => {
    // Blanks around the code are dropped, and a field with nothing but blanks sends nothing.
    const code = typed.trim();
    // The text stays in the field after it is sent, so a mistyped digit can be put right.
    if (code && !isLookingUp) onCode(code);
  };
  return (
    <CodeScanner
      {...scanner}
      title="Scan a barcode"
      kinds={FOOD_BARCODE_TYPES}
      shape="wide"
      onCode={isLookingUp ? undefined : onCode}
    >
      {isLookingUp && (
        <View role="status" accessibilityLiveRegion="polite" style={styles.busy}>
          <Spinner />
          <AppText type="small">Looking up product…</AppText>
        </View>
      )}
      <Field
        isSearch
        label="Or type the barcode…"
        keyboardType="numeric"
        returnKeyType="search"
        autoComplete="off"
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={submit}
        trailing={<IconButton icon="magnify" label="Look up the barcode" size={size.iconLarge} onPress={submit} />}
      />
    </CodeScanner>
  );
}

const styles = StyleSheet.create({
  busy: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: space.s,
    marginBottom: space.m,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.smoke,
  },
});
