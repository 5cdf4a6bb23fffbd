/*
 * Shows an exercise sent with a message as a file card, with its thumbnail or else a dumbbell, and
 * a press opens the single player with the exercise's id.
 */
import { router } from 'expo-router';

import { Picture } from '@/shell/widgets/pictures/Picture';
import { Icon } from '@/shell/widgets/Icon';

import type { MessageSharedExercise } from '../../messages/records';
import { FileCard } from './FileCard';

export const SharedExercise = ({ id, name, thumbnailUrl }: MessageSharedExercise) => (
  <FileCard
    title={name}
    detail="Shared exercise"
    width={240}
    onPress={() => router.push({ pathname: '/player/single', params: { exerciseId: id } })}
  >
    {thumbnailUrl ? <Picture source={{ uri: thumbnailUrl }} fit="cover" /> : <Icon name="dumbbell" color="soft" />}
  </FileCard>
);
