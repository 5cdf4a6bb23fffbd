/*
 * Asks for a date as text and passes it on as a change once `readDay` accepts it; after the alert
 * the typed text is still in the field to be corrected.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { LocalDate } from '@/core/localDate';
import { appAlert } from '@/shell/dialog/appAlert';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import type { MealChanges } from '../../records';
import { readDay } from '../days';

export interface DayFormProps {
  date: LocalDate;
  onSave(changes: MealChanges): void;
}

export function DayForm({ date: saved, onSave }: DayFormProps) {
  const [text, setText] = useState(saved);
  // Serves both the button and the keyboard's submit key. Spaces around the date are ignored, but
  // "2024-2-3" and "2023-02-29" bring up the alert.
  const save = () => {
    const date = readDay(text);
    if (date) onSave({ date });
    else appAlert('Invalid date', 'Use YYYY-MM-DD');
  };
  return (
    <View style={styles.form}>
      <Field
        label="Day"
        placeholder="YYYY-MM-DD"
        value={text}
        onChangeText={setText}
        autoFocus
        onSubmitEditing={save}
      />
      <Button label="Move" size="large" stretch onPress={save} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: space.l, paddingTop: space.xs } });
