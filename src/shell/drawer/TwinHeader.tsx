import type { ReactNode } from 'react';
import { useNavigation } from 'expo-router';

import { IconButton } from '../widgets/IconButton';
import { ScreenHeader } from '../widgets/ScreenHeader';

/** Only screens of the drawer have it. */
interface DrawerNavigation {
  toggleDrawer?(): void;
}

export interface TwinHeaderProps {
  title: string;
  /** In the drawer, where it has another one. */
  drawerTitle?: string;
  /** The arrow before the title; the drawer has its menu there. */
  onBack?(): void;
  /** Stands at the end of the row. */
  note?: ReactNode;
  /** The arrow at the drawer's end of the row. */
  onLeaveDrawer?(): void;
}

/** For screens that stand twice, below the tab bar and in the drawer. */
export function TwinHeader({ title, drawerTitle = title, onBack, note, onLeaveDrawer }: TwinHeaderProps) {
  const { toggleDrawer } = useNavigation<DrawerNavigation>();
  if (!toggleDrawer) return <ScreenHeader title={title} onBack={onBack} actions={note} />;
  const openMenu = () => {
    try {
      toggleDrawer();
    } catch (error) {
      console.warn('Drawer toggle failed', error);
    }
  };
  return (
    <ScreenHeader
      title={drawerTitle}
      onMenu={openMenu}
      actions={
        <>
          {note}
          {onLeaveDrawer && <IconButton icon="arrow-left" label="Back" color="text" onPress={onLeaveDrawer} />}
        </>
      }
    />
  );
}
