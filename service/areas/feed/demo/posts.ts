import type { RunType } from '../../running/records';
import type { Achievement } from '../posts';

/** Who says what, and what others answer. */
type Said = [by: string, words: string, ...answers: [by: string, words: string][]];

export interface DemoPost {
  by: string;
  caption?: string;
  /** From the demo photos, by their names. */
  photos?: string[];
  /** Of one of the demo exercises. */
  film?: string;
  comments?: Said[];
}

export interface DemoRunPost extends DemoPost {
  /** "long 2" is the long run before the latest one. */
  run: `${RunType | 'treadmill'} ${number}`;
  goalTimeS?: number;
  hidesMap?: boolean;
  /** The picture of its way is ready a minute after the service's first start. */
  waitsForPicture?: boolean;
  /** It came with a video that can't be played. */
  hasBrokenVideo?: boolean;
}

export interface DemoTextPost extends DemoPost {
  hoursAgo: number;
  achievement?: Achievement;
}
