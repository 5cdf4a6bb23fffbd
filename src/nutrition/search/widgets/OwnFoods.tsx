/*
 * Turns the vault and the recent foods into one flat list, in which headings and a hint are rows
 * among the foods. A row's kind decides how it is drawn, and every food row gets the same actions
 * that the caller passed in.
 */
import { useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import type { Choice, VaultChoice } from '../choices';
import { ChoiceRow, keyOf, type ChoiceActions } from './ChoiceRow';

/**
 * Rows without a food carry nothing but their kind, which also serves as their key: each of the
 * three occurs at most once.
 */
type Item = Choice | { kind: 'vaultHead' | 'vaultHint' | 'recentHead' };

/**
 * Tells foods from the other rows by the `record` property, so a heading or hint must not be given
 * one.
 */
const isChoice = (item: Item): item is Choice => 'record' in item;
interface OwnFoodsProps extends ChoiceActions {
  vault: readonly VaultChoice[];
  recents: readonly Choice[];
  onNewRecipe(): void;
  onNewMeal(): void;
}

/** What somebody keeps and has eaten lately, for as long as nothing is searched. */
export function OwnFoods({ vault, recents, onNewRecipe, onNewMeal, ...actions }: OwnFoodsProps) {
  // The vault heading stays even when the vault is empty, because it holds the two buttons. Two
  // vault meals and one recent food make five rows; with neither there are two, heading and hint.
  const items = useMemo<Item[]>(
    () => [
      { kind: 'vaultHead' },
      ...(vault.length > 0 ? vault : [{ kind: 'vaultHint' } as const]),
      ...(recents.length > 0 ? [{ kind: 'recentHead' } as const, ...recents] : []),
    ],
    [vault, recents],
  );
  // `disabled` isn't part of `items`, so it goes in as `extraData` too: a change of it alone
  // leaves the data the same array.
  return (
    <GrowingList
      data={items}
      extraData={actions.disabled}
      keyExtractor={(item, index) => (isChoice(item) ? keyOf(item, index) : item.kind)}
      getItemType={({ kind }) => kind}
      renderItem={({ item }) => {
        if (isChoice(item)) return <ChoiceRow choice={item} {...actions} />;
        if (item.kind === 'vaultHint') {
          return (
            <AppText color="soft" style={styles.hint}>
              Save your go-to meals for one-tap logging.
            </AppText>
          );
        }
        if (item.kind === 'recentHead') return <Heading text="RECENT" />;
        return (
          <Heading text="MY VAULT">
            <Button label="+ Recipe" size="small" kind="text" disabled={actions.disabled} onPress={onNewRecipe} />
            <Button label="+ New meal" size="small" kind="tonal" disabled={actions.disabled} onPress={onNewMeal} />
          </Heading>
        );
      }}
    />
  );
}

const Heading = ({ text, children }: { text: string; children?: ReactNode }) => (
  <View style={styles.heading}>
    <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
      {text}
    </AppText>
    {children}
  </View>
);

const styles = StyleSheet.create({
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingTop: space.s,
    paddingHorizontal: space.l,
  },
  title: { flex: 1 },
  hint: { paddingVertical: space.s, paddingHorizontal: space.l },
});
