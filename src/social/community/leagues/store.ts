import { createAccountStore } from '@/core/accountStore';
import { logFailure } from '@/core/logFailure';

import type { LeagueBoard, LeagueStanding, RunnerStanding } from './records';
import { ackCeremony, fetchFriendsBoard, fetchMyLeague, fetchRunnersBoard, keepMyLeague } from './service';

interface LeagueState {
  /** Each is null until an answer has come, if only as the device keeps it. */
  board: LeagueBoard | null;
  friends: readonly LeagueStanding[] | null;
  runners: readonly RunnerStanding[] | null;
  /** The viewer's level by the last answer that had no result of last week: one celebration at a time is enough. */
  reachedLevel: number | null;
  isLoading: boolean;
}

/** Loads never reject: what was there stays. */
interface LeagueActions {
  /** The viewer's own league. */
  loadBoard(): Promise<void>;
  /** All three boards, which change together. */
  loadBoards(): Promise<void>;
  /** The viewer has seen last week's result. */
  closeCeremony(): void;
}

/** This week's leagues. */
export const useLeagueStore = createAccountStore<LeagueState, LeagueActions>(
  { board: null, friends: null, runners: null, reachedLevel: null, isLoading: true },
  ({ get, set, isCurrent }) => {
    /** The result that was closed last: an answer that left the server before it heard of that brings it again. */
    let closed: string | undefined;

    const show = (board: LeagueBoard) => {
      if (!isCurrent()) return;
      if (board.ceremony && JSON.stringify(board.ceremony) === closed) {
        board = { ...board, ceremony: undefined };
        keepMyLeague(board);
      }
      set({ board });
      if (!board.ceremony) set({ reachedLevel: board.level.level });
    };

    let running: Promise<void> | undefined;
    const readBoards = async () => {
      set({ isLoading: true });
      try {
        const [board, friends, runners] = await Promise.all([
          fetchMyLeague(),
          fetchFriendsBoard(),
          fetchRunnersBoard(),
        ]);
        show(board);
        set({ friends, runners });
      } catch (error) {
        logFailure('Failed to load the league boards', error);
      }
      running = undefined;
      set({ isLoading: false });
    };

    return {
      async loadBoard() {
        try {
          show(await fetchMyLeague());
        } catch (error) {
          logFailure('Failed to load the league', error);
        }
      },

      loadBoards: () => (running ??= readBoards()),

      closeCeremony() {
        const { board } = get();
        if (!board?.ceremony) return;
        closed = JSON.stringify(board.ceremony);
        const seen = { ...board, ceremony: undefined };
        set({ board: seen });
        keepMyLeague(seen);
        ackCeremony().catch((error: unknown) => logFailure("Last week's result is told once more", error));
      },
    };
  },
);
