/*
 * Opens the live screen of a session on top of the current one.
 */
import { useRouter } from 'expo-router';

import { Button } from '@/shell/widgets/Button';

export interface JoinLiveProps {
  sessionId: string;
  /** The one solid button of the screen. */
  isMain: boolean;
}

/**
 * Where it isn't the main button, as with several sessions in a list, it shrinks and turns tonal.
 */
export function JoinLive({ sessionId, isMain }: JoinLiveProps) {
  const router = useRouter();
  return (
    <Button
      label="Join Live"
      icon="play-circle-outline"
      kind={isMain ? 'solid' : 'tonal'}
      size={isMain ? 'large' : 'small'}
      stretch={isMain}
      onPress={() => router.push({ pathname: '/coaching/[id]/live', params: { id: sessionId } })}
    />
  );
}
