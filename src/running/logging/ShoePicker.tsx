/*
 * Shows the shoes that aren't retired as chips, of which at most one is selected, and swaps the
 * add chip for a text field while a new shoe is being named. The choice belongs to the parent,
 * which gets it through a callback; the list comes from the running store. Adding a shoe doesn't
 * choose it.
 */
import { useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { Chip, ChipRow } from '@/shell/form';
import { color, radius, size } from '@/shell/theme';
import { useWork } from '@/shell/useWork';

import { useRunningStore } from '../store';

interface ShoePickerProps {
  /**
   * Null when no shoe is chosen; pressing the selected chip reports null again.
   */
  chosenId: string | null;
  onChoose(id: string | null): void;
}

/** The shoes in use, and a way to add one. */
export function ShoePicker({ chosenId, onChoose }: ShoePickerProps) {
  // Selects the stored array itself and leaves filtering to the render, since a filter in here
  // would return a new array on each call.
  const shoes = useRunningStore((store) => store.shoes);
  const [isAdding, setIsAdding] = useState(false);
  return (
    <ChipRow>
      {shoes
        .filter(({ retired }) => !retired)
        .map(({ id, name }) => (
          <Chip
            key={id}
            label={name}
            selected={id === chosenId}
            onPress={() => onChoose(id === chosenId ? null : id)}
          />
        ))}
      {isAdding ? (
        <NewShoe onEnd={() => setIsAdding(false)} />
      ) : (
        <Chip label="＋ Add" selected={false} onPress={() => setIsAdding(true)} />
      )}
    </ChipRow>
  );
}

function NewShoe({ onEnd }: { onEnd(): void }) {
  const typeStyles = useTypeStyles();
  // Not kept: it is one name, and the field is gone once somebody leaves it.
  const [name, setName] = useState('');
  const { isBusy, run } = useWork({ alert: 'Error' });
  const save = async () => {
    // Read at the moment of submitting, so the field needs no subscription to the store.
    const { createShoe } = useRunningStore.getState();
    // A blank name closes the field without a request. Otherwise it closes only if the work
    // returns something truthy; after a failure the typed name stays for another try.
    if (!name.trim() || (await run(() => createShoe(name.trim()), 'Could not add the shoe.'))) onEnd();
  };
  return (
    <TextInput
      autoFocus
      value={name}
      onChangeText={setName}
      onSubmitEditing={() => void save()}
      editable={!isBusy}
      placeholder="Shoe name"
      placeholderTextColor={color.muted}
      aria-label="Shoe name"
      returnKeyType="done"
      cursorColor={color.accent}
      selectionColor={color.accent}
      style={[typeStyles.small, styles.name]}
    />
  );
}

const styles = StyleSheet.create({
  name: {
    width: 160,
    height: size.buttonSmall,
    paddingHorizontal: 14,
    paddingVertical: 0,
    color: color.text,
    borderWidth: 1,
    borderColor: color.accent,
    borderRadius: radius.pill,
    backgroundColor: color.card,
    outlineWidth: 0,
  },
});
