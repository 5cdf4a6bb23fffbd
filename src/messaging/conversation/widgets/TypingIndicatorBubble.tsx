import { AppText } from '@/shell/widgets/AppText';

export function TypingIndicatorBubble() {
  return <AppText>…</AppText>;
}
