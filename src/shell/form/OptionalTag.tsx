import { AppText } from '../widgets/AppText';

/** At the end of a title's row. */
export function OptionalTag() {
  return (
    <AppText type="over" color="muted">
      OPTIONAL
    </AppText>
  );
}
