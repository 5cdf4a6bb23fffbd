/*
 * Shows a card with a trainer's user name as a QR code. trainerCodeOf puts the prefix before the
 * name, uqr turns the text into a grid of modules, and the dark ones are drawn as a single SVG
 * path. On the other phone usernameOfCode takes the same prefix off again. The component keeps no
 * state and leaves closing to its owner through onClose.
 */
import { StyleSheet, View } from 'react-native';
import { Path, Svg } from 'react-native-svg';
import { encode } from 'uqr';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';

import { trainerCodeOf } from './trainerCode';

export interface TrainerCodeProps {
  username: string;
  onClose(): void;
}

const SIZE = 220;

/** A client's phone reads this. */
export function TrainerCode({ username, onClose }: TrainerCodeProps) {
  // With border 0 the grid fills the viewBox to its edges; the white margin comes from the padding
  // of the frame instead.
  const code = encode(trainerCodeOf(username), { ecc: 'M', border: 0 });
  // A dark module becomes a closed square of one unit: x 3, y 2 gives "M3 2h1v1h-1z". A light one
  // gives an empty array, which flatMap drops.
  const squares = code.data.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : [])));
  return (
    <CenterCard label="Your Trainer QR Code" scrim="scrim" onClose={onClose}>
      <View style={styles.content}>
        <AppText type="head" role="heading" align="center">
          Your Trainer QR Code
        </AppText>
        <AppText color="soft" align="center">
          Clients scan this to send you a connection request
        </AppText>
        <View role="img" aria-label={`QR code of @${username}`} style={styles.frame}>
          <Svg width={SIZE} height={SIZE} viewBox={`0 0 ${code.size} ${code.size}`}>
            <Path d={squares.join('')} fill={color.onAccent} />
          </Svg>
        </View>
        <AppText type="bodyStrong" align="center">
          @{username}
        </AppText>
        <Button size="large" kind="quiet" stretch label="Close" onPress={onClose} />
      </View>
    </CenterCard>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: space.m, paddingTop: space.s },
  // Scanners need this much white around a code.
  frame: { padding: space.xxl, borderRadius: radius.card, backgroundColor: color.onDanger },
});
