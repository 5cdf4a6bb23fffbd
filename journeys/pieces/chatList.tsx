/*
 * Mounts the chat list alone on a page, with buttons that add a newer row, add older ones or
 * scroll to the newest. The list reports when it is scrolled away, and the third button's label
 * shows that state to a test.
 */
import { useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';

import { ChatList } from '@/shell/lists/ChatList';
import type { ChatListHandle } from '@/shell/lists/ChatList.types';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

/**
 * Counts downwards, newest first: rows(0, 3) gives 0, -1, -2.
 */
const rows = (from: number, count: number) => Array.from({ length: count }, (_, index) => from - index);

/**
 * Row 3 is 40 + (9 % 7) * 20 = 80 pixels high. Squaring keeps the remainder from being negative
 * for rows below zero.
 */
const drawRow = ({ item }: { item: number }) => (
  <View role="listitem" aria-label={`Row ${item}`} style={{ height: 40 + ((item * item) % 7) * 20, padding: 8 }}>
    <AppText>{item}</AppText>
  </View>
);

/** Numbers, the newest the highest, in rows of different heights. */
function Page() {
  const list = useRef<ChatListHandle>(null);
  // Starts with 0 to -9999, so the first older rows are -10000 to -10049.
  const [data, setData] = useState(() => rows(0, 10_000));
  const [isAway, setIsAway] = useState(false);
  return (
    <View style={{ position: 'absolute', inset: 0, backgroundColor: '#000' }}>
      <Button label="Write" onPress={() => setData((all) => [all[0]! + 1, ...all])} />
      <Button label="Load older" onPress={() => setData((all) => [...all, ...rows(all.at(-1)! - 1, 50)])} />
      <Button label={isAway ? 'To the newest' : 'At the newest'} onPress={() => list.current?.scrollToNewest()} />
      <ChatList
        ref={list}
        data={data}
        keyExtractor={String}
        onAwayChange={setIsAway}
        renderItem={drawRow}
        style={{ flex: 1 }}
      />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(<Page />);
