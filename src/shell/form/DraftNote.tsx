import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { size } from '../theme';
import { AppText } from '../widgets/AppText';
import { Touchable } from '../widgets/Touchable';
import type { Form } from './useForm';

interface DraftNoteProps<Fields extends object> {
  of: Pick<Form<Fields>, 'typed' | 'isBack' | 'change' | 'letGo'>;
  /** Left where it stands at the beginning of a row. */
  align?: NoteProps['align'];
}

/**
 * Says that a form shows what was typed on an earlier visit, and lets it go with one tap. It comes a moment after the
 * form, so it stands where it moves nothing: beside a title, or between two buttons.
 */
export function DraftNote<Fields extends object>({
  of: { typed, isBack, change, letGo },
  align = 'right',
}: DraftNoteProps<Fields>) {
  const [discarded, setDiscarded] = useState<Partial<Fields> | null>(null);
  const isEmpty = Object.keys(typed).length === 0;
  // Who has begun anew no longer misses it.
  if (discarded && !isEmpty) setDiscarded(null);

  if (isBack) {
    const discard = () => {
      letGo();
      setDiscarded(typed);
    };
    return (
      <Note align={align} says="Draft restored" action="Discard" name="Discard the restored draft" onPress={discard} />
    );
  }
  if (!discarded || !isEmpty) return null;
  return (
    <Note
      align={align}
      says="Draft discarded"
      action="Undo"
      name="Bring the draft back"
      onPress={() => change(discarded)}
    />
  );
}

interface NoteProps {
  align: 'left' | 'right';
  says: string;
  action: string;
  name: string;
  onPress(): void;
}

const Note = ({ align, says, action, name, onPress }: NoteProps) => (
  <Touchable role="button" aria-label={`${says}. ${name}`} onPress={onPress} style={styles.note}>
    <AppText type="caption" color="muted" align={align} numberOfLines={1}>
      {says}
    </AppText>
    <AppText type="caption" color="soft" align={align} style={styles.action}>
      {action}
    </AppText>
  </Touchable>
);

const styles = StyleSheet.create({
  note: { height: size.touch, justifyContent: 'center' },
  action: { fontWeight: '700' },
});
