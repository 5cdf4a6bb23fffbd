import { ErrorBox as Box } from '../widgets/ErrorBox';

/** Takes no room while there is nothing to say. */
export function ErrorBox({ message }: { message?: string | null }) {
  return message ? <Box text={message} /> : null;
}
