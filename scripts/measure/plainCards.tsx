/*
 * Draws sixty cards of the same height in a bare list, each with a title and a grey box in place
 * of a picture.
 */
import { createRoot } from 'react-dom/client';
import { StyleSheet, Text, View } from 'react-native';
import { FlashList } from '@shopify/flash-list';

const cards = Array.from({ length: 60 }, (_, index) => `Card ${index + 1}`);

/** The least that a list of cards can be: what scrolling costs without anything of the app. */
const PlainCards = () => (
  <View style={styles.page}>
    <FlashList
      data={cards}
      renderItem={({ item }) => (
        <View style={styles.card}>
          <Text style={styles.title}>{item}</Text>
          <View style={styles.picture} />
        </View>
      )}
    />
  </View>
);

/**
 * The page is pinned to all four edges, which gives the list a bounded height to scroll in. The
 * box takes whatever height the title leaves of a card's 224.
 */
const styles = StyleSheet.create({
  page: { position: 'absolute', inset: 0, backgroundColor: '#000' },
  card: { height: 224, margin: 8, padding: 16, borderRadius: 16, backgroundColor: '#222' },
  title: { color: '#fff' },
  picture: { flex: 1, marginTop: 16, borderRadius: 12, backgroundColor: '#444' },
});

createRoot(document.getElementById('root')!).render(<PlainCards />);
