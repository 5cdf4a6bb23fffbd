/*
 * Shows the current exercise's title in the player's header and lets the viewer change it in
 * place. The text being typed lives in the player's titleEdit, not in the field, so the button,
 * the suggestions and the field see the same edit. Pressing the pencil or focusing the field
 * starts an edit; submitting, the check button, leaving the field or its removal hands the text on
 * to be saved.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { Keyboard, StyleSheet, View, type TextInput } from 'react-native';

import { TitleField } from '@/exercises/widgets/TitleField';
import { TitleText } from '@/exercises/widgets/TitleText';
import { size } from '@/shell/theme';
import { IconButton } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';

import { useCurrentExercise } from '../currentExercise';
import { usePlayer, usePlayerStore } from '../state';
import { BesideTitle } from './BesideTitle';
import { isTyping, NEW_TITLE } from './creation';
import { editTitle, leaveField, saveTitle, typeTitle } from './titles';

/** A dialog that has just closed gives the focus back first. */
const FOCUS_DELAY_MS = 50;

/** The title in the header, with the field and the button that change it. */
export function PlayerTitle() {
  const { entry, title, isOwn } = useCurrentExercise();
  const canRename = usePlayer((player) => player.canEdit) && isOwn;
  const isTyped = usePlayer((player) => player.titleEdit !== null && player.titleEdit.key === entry?.key);
  if (!entry) return null;
  // A draft shows its field even when nobody is typing, while an exercise with a name shows it
  // only during an edit.
  const isEdited = canRename && (isTyped || Boolean(entry.isDraft));
  return (
    <>
      {isEdited ? <EditedTitle key={entry.key} entryKey={entry.key} /> : <TitleText>{title}</TitleText>}
      {canRename && <TitleButton entryKey={entry.key} isEdited={isEdited} />}
    </>
  );
}

function EditedTitle({ entryKey }: { entryKey: string }) {
  const player = usePlayerStore();
  // Outside an edit the field falls back to the draft's stored title, so an untouched draft still
  // shows what was typed before.
  const text = usePlayer(({ titleEdit, entryOf }) =>
    titleEdit?.key === entryKey ? titleEdit.text : entryOf(entryKey)?.draftTitle,
  );
  const isTyped = usePlayer(({ titleEdit }) => titleEdit?.key === entryKey);
  const field = useRef<TextInput>(null);

  // Runs when the edit begins, also when the pencil started it. The cleanup cancels a pending
  // focus if the edit ends or the field goes away within the delay.
  useEffect(() => {
    if (!isTyped) return undefined;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isTyped]);

  // The next exercise can take this one's place before the field has lost the focus.
  const saveWhenGone = useEffectEvent(() => {
    // An edit that has ended, or has moved on to another entry, must not be saved again from here.
    if (isTyping(player, entryKey)) saveTitle(player, entryKey);
  });
  // The work is in the cleanup, so it runs when the field is unmounted, which the key on
  // EditedTitle causes at each change of entry.
  useEffect(() => () => saveWhenGone(), []);

  return (
    <TitleField
      ref={field}
      value={text ?? ''}
      placeholder={NEW_TITLE}
      onChangeText={(typed) => typeTitle(player, entryKey, typed)}
      onFocus={() => editTitle(player, entryKey)}
      onBlur={() => leaveField(player, entryKey)}
      onSubmitEditing={() => saveTitle(player, entryKey)}
    />
  );
}

function TitleButton({ entryKey, isEdited }: { entryKey: string; isEdited: boolean }) {
  const player = usePlayerStore();
  const isBusy = usePlayer(({ isTitleChecked }) => isTitleChecked) && isEdited;
  if (isBusy) {
    return (
      <View style={styles.busy}>
        <Spinner color="text" />
      </View>
    );
  }
  const save = () => {
    // Saved first, because dismissing the keyboard takes the focus from the field and so calls
    // leaveField.
    saveTitle(player, entryKey);
    Keyboard.dismiss();
  };
  return (
    <BesideTitle entryKey={entryKey}>
      <IconButton
        icon={isEdited ? 'check' : 'pencil'}
        label={isEdited ? 'Save title' : 'Edit title'}
        color="text"
        onPress={isEdited ? save : () => editTitle(player, entryKey)}
      />
    </BesideTitle>
  );
}

const styles = StyleSheet.create({
  busy: { width: size.touch, height: size.touch, alignItems: 'center', justifyContent: 'center' },
});
