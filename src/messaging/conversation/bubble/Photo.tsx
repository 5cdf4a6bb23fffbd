import { useRef } from 'react';
import { StyleSheet } from 'react-native';

import { Picture } from '@/shell/widgets/pictures/Picture';
import { color, radius } from '@/shell/theme';
import { Touchable } from '@/shell/widgets/Touchable';

export const PHOTO_SIZE = 210;

interface PhotoProps {
  /** None as long as this device hasn't got the file. */
  uri: string | null;
  onPress(uri: string): void;
  /** Its file can't be shown any more. */
  onExpired(): void;
}

export function Photo({ uri, onPress, onExpired }: PhotoProps) {
  const isTold = useRef(false);
  return (
    <Touchable
      role="button"
      aria-label="Photo"
      disabled={!uri}
      onPress={() => uri && onPress(uri)}
      style={styles.square}
    >
      {uri && (
        <Picture
          key={uri}
          source={{ uri }}
          fit="cover"
          onError={() => {
            // Once: a file that is gone for good would be asked for without end.
            if (!isTold.current) onExpired();
            isTold.current = true;
          }}
        />
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  square: {
    width: PHOTO_SIZE,
    height: PHOTO_SIZE,
    maxWidth: '100%',
    overflow: 'hidden',
    borderRadius: radius.card,
    backgroundColor: color.control,
  },
});
