import type { ReactNode } from 'react';

import { Eased } from '@/shell/widgets/look/Eased';

import { useIsInView } from '../../list/cardsInView';
import { usePostState } from '../usePostState';

export interface RiseInProps {
  /** Whose figures these are: the next post's rise again. */
  postId: string;
  children: ReactNode;
}

/** Rises once its card has come into view, and stays risen. */
export function RiseIn({ postId, children }: RiseInProps) {
  const isInView = useIsInView(postId);
  const [hasRisen, setHasRisen] = usePostState(postId, false);
  if (isInView && !hasRisen) setHasRisen(true);
  return (
    <Eased at={hasRisen ? 1 : 0} opacity={[0.25, 1]} translateY={[10, 0]} duration={420}>
      {children}
    </Eased>
  );
}
