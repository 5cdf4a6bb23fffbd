/*
 * Sets up the shared Field for searching, while the owner keeps the text: typing and the clear
 * button both go back through `onType`.
 */
import type { Ref } from 'react';
import type { TextInput } from 'react-native';

import { size } from '../../theme';
import { Field } from '../Field';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';

interface SearchFieldProps {
  label: string;
  text: string;
  onType(text: string): void;
  isSearching: boolean;
  autoFocus?: boolean;
  onSubmitEditing?(): void;
  ref?: Ref<TextInput>;
}

/**
 * The fixed props stand after the spread, so they win over it. The clear button exists only while
 * there is text, and reports an empty string as if everything had been deleted.
 */
export const SearchField = ({ text, onType, isSearching, ...input }: SearchFieldProps) => (
  <Field
    {...input}
    isSearch
    value={text}
    onChangeText={onType}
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
