/*
 * Shows the chosen country in a field and opens a searchable list over the whole screen to change
 * it. The field keeps nothing but whether the list is open; the country itself belongs to the
 * parent. A tap on a row travels up through onChoose, which closes the list and hands the name to
 * onChange, while Cancel closes it without a word to the parent.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { PickerField } from '@/shell/form';
import { GrowingList } from '@/shell/lists/GrowingList';
import { color, duration, maxAppWidth, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Eased } from '@/shell/widgets/look/Eased';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { TopLayer } from '@/shell/widgets/layers/TopLayer';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { findCountries } from '../countries';

interface CountryPickerProps {
  /** Empty for none. */
  value: string;
  /**
   * Called with the name as it stands in the list, also when somebody taps the country that is
   * already chosen.
   */
  onChange(country: string): void;
  /**
   * Serves three times: as the text of the empty field, in its spoken name and as the heading of
   * the list.
   */
  label?: string;
}

/** A field that opens the list of countries. */
export function CountryPicker({ value, onChange, label = 'Country / Region' }: CountryPickerProps) {
  // The list is mounted only while this is true, so its search text starts empty at every opening.
  const [isOpen, setIsOpen] = useState(false);
  // With a country set, the field shows just that, and the spoken name keeps the label before it:
  // "Country / Region: Norway". Without one, both are the bare label.
  return (
    <>
      <PickerField
        label={value || label}
        name={value ? `${label}: ${value}` : label}
        isSet={value !== ''}
        endIcon="chevron-down"
        onPress={() => setIsOpen(true)}
      />
      {isOpen && (
        <CountryPage
          title={label}
          value={value}
          onClose={() => setIsOpen(false)}
          onChoose={(country) => {
            // Closing comes first, so the list is on its way out whatever the parent does with the
            // country.
            setIsOpen(false);
            onChange(country);
          }}
        />
      )}
    </>
  );
}

interface CountryPageProps {
  title: string;
  value: string;
  onChoose(country: string): void;
  /**
   * Called by the Cancel button and by the layer's own request to close.
   */
  onClose(): void;
}

/**
 * The page enters from one screen height below its place, which is why it reads the window's size.
 * It pads its top by the inset itself, since it covers the screen up to the edge.
 */
function CountryPage({ title, value, onChoose, onClose }: CountryPageProps) {
  const screen = useWindowDimensions();
  const insets = useInsets();
  // Goes to findCountries on every render, so the list follows each letter without a pause or a
  // button.
  const [search, setSearch] = useState('');
  // The names double as keys, so the list must not hold one twice. The value is passed as
  // extraData because the tick depends on it, and the data alone wouldn't tell the list that it
  // changed.
  return (
    <TopLayer label={title} onRequestClose={onClose}>
      <Eased
        at={1}
        enters="cubic"
        translateY={[screen.height, 0]}
        duration={duration.slow}
        style={[styles.page, { paddingTop: insets.top + space.s }]}
      >
        <View style={styles.header}>
          <AppText type="title" role="heading" numberOfLines={1} style={styles.value}>
            {title}
          </AppText>
          <Button size="small" kind="text" label="Cancel" onPress={onClose} />
        </View>
        <View style={styles.search}>
          <Field
            isSearch
            label="Search countries…"
            value={search}
            onChangeText={setSearch}
            autoCorrect={false}
            autoCapitalize="words"
            trailing={
              search !== '' && (
                <View style={styles.clear}>
                  <IconButton icon="close" label="Clear search" size={size.iconMedium} onPress={() => setSearch('')} />
                </View>
              )
            }
          />
        </View>
        <GrowingList
          data={findCountries(search)}
          extraData={value}
          keyExtractor={(country) => country}
          renderItem={({ item }) => (
            <CountryRow country={item} isChosen={item === value} onPress={() => onChoose(item)} />
          )}
        />
      </Eased>
    </TopLayer>
  );
}

/**
 * The choice is marked by weight, colour and a tick, and told to screen readers by aria-selected.
 */
const CountryRow = ({ country, isChosen, onPress }: { country: string; isChosen: boolean; onPress(): void }) => (
  <Touchable role="option" aria-selected={isChosen} onPress={onPress} style={styles.row}>
    <AppText type={isChosen ? 'bodyStrong' : 'body'} color={isChosen ? 'accent' : 'text'} style={styles.value}>
      {country}
    </AppText>
    {isChosen && <Icon name="check" size={size.iconMedium} color="accent" />}
  </Touchable>
);

/**
 * The value style lets a text take the free width, both in the header, where it pushes Cancel to
 * the end, and in a row, where it does so with the tick. On wide screens the page stops at
 * maxAppWidth and stands in the middle.
 */
const styles = StyleSheet.create({
  value: { flex: 1 },
  page: { flex: 1, width: '100%', maxWidth: maxAppWidth, alignSelf: 'center', backgroundColor: color.ground },
  header: { flexDirection: 'row', alignItems: 'center', minHeight: size.touch, paddingLeft: space.l, paddingRight: 2 },
  search: { paddingHorizontal: space.l, paddingVertical: space.s },
  clear: { marginRight: -space.m },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 52,
    marginHorizontal: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.divider,
  },
});
