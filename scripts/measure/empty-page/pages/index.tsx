/*
 * Renders one button, whose title `measurePages` waits for as its sign.
 */
import { Button } from 'react-native';

export default function EmptyPage() {
  return <Button title="Ready" />;
}
