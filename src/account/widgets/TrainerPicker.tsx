/*
 * Folds out a search for a trainer and shows the one that was picked. All state lives in the
 * choice from useTrainerChoice, so this only draws it and calls back. Typing goes to search, which
 * leads to found or foundNobody after a pause. Tapping a result calls choose, which sets the
 * trainer and empties the field in one go, and the cross calls it with null.
 */
import { StyleSheet, View } from 'react-native';

import type { CoachSearchResult } from '@/coaching/records';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { Touchable } from '@/shell/widgets/Touchable';

import type { TrainerChoice } from '../useTrainerChoice';

/** Names the trainer whom a new member trains with, if there is one. */
export function TrainerPicker({ choice }: { choice: TrainerChoice }) {
  // The section counts as open while a trainer is set, even if nobody unfolded it, so the arrow
  // points up beside a chosen one.
  const { open, toggle, trainer, choose, typed, search, searching, found, foundNobody } = choice;
  return (
    <View style={styles.section}>
      <Touchable
        role="button"
        aria-label="Have a trainer? Toggle the optional coach section"
        aria-expanded={open}
        onPress={toggle}
        style={styles.toggle}
      >
        <Icon name="whistle-outline" size={size.iconMedium} color="muted" />
        <AppText color="soft" style={styles.fill}>
          Have a trainer? (optional)
        </AppText>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} size={size.iconMedium} color="muted" />
      </Touchable>

      {trainer && (
        <View style={[styles.row, styles.chosen]}>
          <Trainer {...trainer} />
          <IconButton icon="close" label="Remove trainer" color="soft" onPress={() => choose(null)} />
        </View>
      )}
      {open && !trainer && (
        <>
          <Field
            label="Search trainer by @username"
            value={typed}
            onChangeText={search}
            leading={<Icon name="at" size={size.iconMedium} color="muted" />}
            busy={searching}
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="off"
          />
          {found.map((one) => (
            <Touchable key={one.id} role="button" onPress={() => choose(one)} style={styles.row}>
              <Trainer {...one} />
              <Icon name="chevron-right" size={size.iconMedium} color="muted" />
            </Touchable>
          ))}
          {foundNobody && (
            <AppText type="small" color="muted">
              No trainers found for &quot;@{typed}&quot;
            </AppText>
          )}
        </>
      )}
    </View>
  );
}

/**
 * A fragment, so that the picture and the names become direct children of the row that holds them,
 * and the names push whatever follows to the end. It serves both a result and the chosen trainer.
 * Long names are cut at one line, which keeps the rows equally high.
 */
const Trainer = ({ avatarUrl, username, displayName }: CoachSearchResult) => (
  <>
    <CachedAvatar uri={avatarUrl} size={36} label={username} />
    <View style={styles.fill}>
      <AppText type="bodyStrong" numberOfLines={1}>
        {displayName}
      </AppText>
      <AppText type="caption" color="muted" numberOfLines={1}>
        @{username}
      </AppText>
    </View>
  </>
);

/**
 * The chosen row is a plain row with padding and a raised ground on top; results go without, as
 * they lie straight in the form.
 */
const styles = StyleSheet.create({
  section: { gap: space.s },
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: size.touch,
    borderRadius: radius.inner,
  },
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 56, borderRadius: radius.inner },
  chosen: { paddingHorizontal: space.m, backgroundColor: color.raised },
});
