/*
 * Shows the notes of a signed-in user as cards in two columns, with unsaved edits laid over what
 * the store holds, and opens one note at a time in an editor above them. A new note starts from
 * the address: the button sets its parameters, and an effect turns these into a draft. Closing the
 * editor clears them again.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams, useRouter } from 'expo-router';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useAuthStore } from '@/core/session/store';
import { TwinHeader } from '@/shell/drawer/TwinHeader';
import { useBegun } from '@/shell/form';
import { GrowingList } from '@/shell/lists/GrowingList';
import { goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, radius, shadow, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';

import { newDraft, type Note, type NoteEdits, withEdits } from '../records';
import { useNotesStore } from '../store';
import { NoNotes } from '../widgets/NoNotes';
import { NoteCard } from '../widgets/NoteCard';
import { NoteEditor } from '../widgets/NoteEditor';
import { RefusedNotes } from '../widgets/RefusedNotes';

export function NotesScreen() {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // Notes is a component of its own so that its hooks, the loading among them, run only while
  // somebody is signed in.
  if (isLoggedIn) return <Notes />;
  return (
    <View style={[styles.screen, styles.signedOut]}>
      <EmptyState
        icon="note-text-outline"
        title="Login to use Notes"
        actions={[{ label: 'Login', onPress: () => router.push('/auth/login') }]}
      />
    </View>
  );
}

function Notes() {
  const router = useRouter();
  const { notes, loadNotes } = useNotesStore();
  const hasTab = useNavPrefsStore((store) => store.tabs.includes('notes'));
  // The list gets the larger space, because the button floats over its lower end.
  const listSpace = useBottomSpace(96);
  const buttonSpace = useBottomSpace(18);
  const edits = useBegun<NoteEdits>('note');
  // The cards show the edits, but the editor below gets the note from `notes`, without them.
  const shown = useMemo(() => withEdits(notes, edits), [notes, edits]);
  // Only a first copy: while the store has a note with this id, the editor is given that one, so a
  // reload reaches it.
  const [opened, setOpened] = useState<Note | null>(null);
  useLoadWhenShown(loadNotes);

  // The Create sheet asks for a new note, and again with another time while the screen is still there. The address keeps the
  // time, so that a reload opens the same one.
  const { create, t = '' } = useLocalSearchParams<{ create?: string; t?: string }>();
  // Starts as undefined rather than '', so that an address with create=1 and no time still opens a
  // draft once.
  const answered = useRef<string>(undefined);
  useEffect(() => {
    if (create !== '1' || answered.current === t) return;
    // Marks the time as answered, so that another run of the effect with the same address doesn't
    // open a second draft.
    answered.current = t;
    // The time becomes the draft's name: t=5 gives the id "draft:5" after a reload too, and edits
    // kept under that id are found again. An empty t becomes undefined, which makes newDraft
    // choose a random name.
    setOpened(newDraft(t || undefined));
  }, [create, t]);
  // Goes through the address as the Create sheet does. The current time makes t differ from the
  // one answered last, without which the effect would return early.
  const add = () => router.setParams({ create: '1', t: String(Date.now()) });
  const close = () => {
    setOpened(null);
    // Without this a reload would find create=1 in the address and open the closed draft again.
    if (create) router.setParams({ create: undefined, t: undefined });
  };
  /** As the server has it: the editor itself brings back what was typed. */
  const open = ({ id, color: own }: Note) =>
    setOpened(notes?.find((note) => note.id === id) ?? { id, title: '', content: '', color: own, updatedAt: '' });

  return (
    <View style={styles.screen}>
      <TwinHeader title="Notes" drawerTitle="Kavel Notes" onBack={hasTab ? undefined : () => goUp('/(tabs)/profile')} />
      <GrowingList
        masonry
        numColumns={2}
        data={shown}
        extraData={edits}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <NoteCard note={item} isUnsaved={item.isWaiting || item.id in edits} onOpen={open} />}
        onRefresh={loadNotes}
        ListHeaderComponent={<RefusedNotes />}
        ListEmptyComponent={<NoNotes />}
        contentContainerStyle={[styles.notes, { paddingBottom: listSpace }]}
      />
      <View style={[styles.add, { bottom: buttonSpace }]}>
        <Button label="Add Note" icon="plus" kind="tonal" onPress={add} />
      </View>
      {opened && (
        <NoteEditor key={opened.id} note={notes?.find(({ id }) => id === opened.id) ?? opened} onClose={close} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  signedOut: { justifyContent: 'center' },
  notes: { paddingTop: space.s, paddingHorizontal: space.m },
  add: { position: 'absolute', right: space.l, borderRadius: radius.pill, boxShadow: shadow.floating },
});
