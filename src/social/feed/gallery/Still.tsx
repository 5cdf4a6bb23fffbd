import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/shell/widgets/Icon';

import { RowPicture } from './RowPicture';

/** A photo, or what stands for a film; a sign where there is no picture. */
export function Still({ address, fit }: { address: string | null; fit: 'cover' | 'contain' }) {
  const [failed, setFailed] = useState<string | null>(null);
  if (address && address !== failed) {
    return <RowPicture address={address} fit={fit} onError={() => setFailed(address)} />;
  }
  return (
    <View style={styles.nothing}>
      <Icon name="image-off-outline" size={32} color="muted" />
    </View>
  );
}

const styles = StyleSheet.create({
  nothing: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
});
