/*
 * A search input whose text belongs to the caller: typing and the clear button both go through
 * `onType`. Capitals, correction and completion are off, so the query stays as it was typed.
 */
import type { Ref } from 'react';
import type { TextInput } from 'react-native';

import { size } from '@/shell/theme';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';

interface SearchFieldProps {
  label: string;
  text: string;
  /**
   * Gets the whole text each time, and an empty one when the search is cleared.
   */
  onType(text: string): void;
  isSearching: boolean;
  autoFocus?: boolean;
  ref?: Ref<TextInput>;
}

export const SearchField = ({ label, text, onType, isSearching, autoFocus, ref }: SearchFieldProps) => (
  <Field
    ref={ref}
    isSearch
    label={label}
    value={text}
    onChangeText={onType}
    autoFocus={autoFocus}
    busy={isSearching}
    returnKeyType="search"
    autoCapitalize="none"
    autoCorrect={false}
    autoComplete="off"
    leading={<Icon name="magnify" size={size.iconMedium} color="muted" />}
    trailing={
      text !== '' && <IconButton icon="close-circle" label="Clear search" size={20} onPress={() => onType('')} />
    }
  />
);
