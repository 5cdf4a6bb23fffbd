/** A coach as the search lists them. */
export interface CoachSearchResult {
  id: number;
  username: string;
  displayName: string;
  avatarUrl?: string | null;
}
