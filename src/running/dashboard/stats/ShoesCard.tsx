/*
 * Shows the wear of the shoes that aren't retired and lets the user retire a pair. The shoes come
 * from the running store and the change goes back through it, so the list follows the store and
 * the card keeps no copy. A long press on a row asks first; a confirmed answer runs the request,
 * with an alert if it fails.
 */
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { size, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { Touchable } from '@/shell/widgets/Touchable';

import type { Shoe } from '../../records';
import { useRunningStore } from '../../store';

/**
 * A share of the lifespan, from which a pair is shown as due: with 500 km that is at 450 km.
 */
const WORN_OUT = 0.9;

/** How far the shoes in use have run. */
export function ShoesCard() {
  const shoes = useRunningStore((store) => store.shoes);
  const inUse = shoes.filter(({ retired }) => !retired);
  // Without shoes in use there is no card at all, not an empty one.
  if (inUse.length === 0) return null;
  return (
    <Card title="SHOES">
      {inUse.map((shoe) => (
        <ShoeRow key={shoe.id} {...shoe} />
      ))}
    </Card>
  );
}

function ShoeRow({ id, name, total_km: run, lifespan_km: lifespan }: Shoe) {
  const retireShoe = useRunningStore((store) => store.retireShoe);
  // Renamed to work, since run is the distance of the shoe here.
  const { run: work } = useWork({ alert: 'Error' });
  // Kept between 0 and 1 for the bar: 560 km of 500 would be 1.12 and counts as 1. A lifespan of 0
  // can't be divided by and counts as fully worn. The text beside it still tells the real
  // kilometres.
  const wear = lifespan > 0 ? Math.min(1, run / lifespan) : 1;
  const isWornOut = wear >= WORN_OUT;
  const askToRetire = () =>
    appAlert('Retire shoe', `Retire "${name}"? Its runs keep their history.`, [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Retire',
        style: 'destructive',
        // Nothing is sent before this button of the dialog is pressed; Cancel has no handler and
        // so changes nothing.
        onPress: () => void work(() => retireShoe(id, true), 'Could not retire the shoe.'),
      },
    ]);
  return (
    <Touchable onLongPress={askToRetire} style={styles.shoe}>
      <View style={styles.line}>
        <AppText type="bodyStrong" numberOfLines={1} style={styles.name}>
          {name}
        </AppText>
        <AppText type="small" color={isWornOut ? 'bad' : 'soft'}>
          {`${run}/${lifespan} km${isWornOut ? ' · replace soon' : ''}`}
        </AppText>
      </View>
      <ProgressBar label={`Wear of ${name}`} value={wear} color={isWornOut ? 'bad' : 'accent'} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  shoe: { justifyContent: 'center', gap: space.s, minHeight: size.touch },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: space.m },
  name: { flex: 1 },
});
