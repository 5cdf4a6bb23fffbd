import { Button } from 'react-native-paper';

export default function EmptyPage() {
  return <Button>Ready</Button>;
}
