import { useMemo, useState, type KeyboardEvent, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { hapticSelection } from '../haptics';
import { color, duration, radius, shadow, size, space } from '../theme';
import { useIsSettling } from '../useIsSettling';
import { Eased } from '../widgets/look/Eased';
import { Icon } from '../widgets/Icon';
import { StillView } from '../widgets/press/StillView';
import { DragArea } from './DragArea';

export interface DragListProps<Item> {
  items: readonly Item[];
  keyOf(item: Item): string;
  /** What a screen reader calls it. */
  nameOf(item: Item): string;
  rowHeight: number;
  /** By so many places, upwards below 0. The list then shows what becomes of `items`. */
  onMove(item: Item, places: number): void;
  /** What stands behind the grip. */
  renderItem(item: Item): ReactNode;
}

/** Where an item stands while another one is held over place `to`. */
const placeBeside = (index: number, from: number, to: number) =>
  index + Number(to <= index && index < from) - Number(from < index && index <= to);

/** A short list that somebody arranges: by thumb, by mouse, or by the arrow keys on a row's grip. */
export function DragList<Item>({ items, keyOf, nameOf, rowHeight, onMove, renderItem }: DragListProps<Item>) {
  const [drag, setDrag] = useState<{ key: string; distance: number } | null>(null);
  /** Stays above the others until it has glided to its place. */
  const [latest, setLatest] = useState<string>();
  const from = drag ? items.findIndex((item) => keyOf(item) === drag.key) : -1;
  const placeAt = (distance: number) => Math.min(items.length - 1, Math.max(0, from + distance / rowHeight));
  const place = placeAt(drag?.distance ?? 0);
  // A second tap would move what has come under the finger.
  const isSettling = useIsSettling(items.map(keyOf).join());

  // They stay the same while one of them is dragged.
  const rows = useMemo(
    () =>
      items.map((item, index) => (
        <>
          <Grip name={nameOf(item)} place={index + 1} count={items.length} onMove={(places) => onMove(item, places)} />
          {renderItem(item)}
        </>
      )),
    [items, nameOf, onMove, renderItem],
  );

  const grab = (y: number) => {
    const item = items[Math.floor(y / rowHeight)];
    if (!item) return;
    hapticSelection();
    setDrag({ key: keyOf(item), distance: 0 });
    setLatest(keyOf(item));
  };
  const drop = (distance: number | null) => {
    setDrag(null);
    const item = items[from];
    const places = distance === null ? 0 : Math.round(placeAt(distance)) - from;
    if (item && places !== 0) onMove(item, places);
  };

  return (
    <StillView isStill={isSettling}>
      <DragArea
        onGrab={grab}
        onDrag={(distance) => setDrag((held) => held && { ...held, distance })}
        onDrop={drop}
        style={{ height: items.length * rowHeight }}
      >
        {items.map((item, index) => {
          const key = keyOf(item);
          const isHeld = index === from;
          return (
            <Eased
              key={key}
              at={isHeld ? place : from < 0 ? index : placeBeside(index, from, Math.round(place))}
              translateY={[0, rowHeight]}
              duration={isHeld ? 0 : duration.fast}
              style={[styles.row, { height: rowHeight }, key === latest && styles.above, isHeld && styles.held]}
            >
              {rows[index]}
            </Eased>
          );
        })}
      </DragArea>
    </StillView>
  );
}

interface GripProps {
  name: string;
  place: number;
  count: number;
  onMove(places: number): void;
}

function Grip({ name, place, count, onMove }: GripProps) {
  const keys = {
    onKeyDown(event: KeyboardEvent) {
      const places = { ArrowUp: -1, ArrowDown: 1 }[event.key];
      if (!places) return;
      event.preventDefault();
      onMove(places);
    },
  };
  return (
    <View
      {...keys}
      role="slider"
      tabIndex={0}
      aria-label={`Place of ${name}`}
      aria-valuemin={1}
      aria-valuemax={count}
      aria-valuenow={place}
      aria-valuetext={`${place} of ${count}`}
      accessibilityActions={[{ name: 'decrement' }, { name: 'increment' }]}
      onAccessibilityAction={({ nativeEvent }) => onMove(nativeEvent.actionName === 'increment' ? 1 : -1)}
      style={styles.grip}
    >
      <Icon name="drag-vertical" size={size.iconMedium} color="muted" />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.inner,
  },
  above: { zIndex: 1 },
  held: { backgroundColor: color.high, boxShadow: shadow.floating },
  grip: { alignSelf: 'stretch', justifyContent: 'center', paddingRight: space.s, borderRadius: radius.tag },
});
