/*
 * Writes a small line under a message that is still on its way or has failed. A failed one with a
 * client id becomes a button that hands this id to onRetry; a status without a text draws nothing.
 */
import { StyleSheet } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { WAITS_FOR_READER, type MessageRecord } from '../../messages/records';

/**
 * Partial on purpose: a status missing here, such as "sent", ends in null below.
 */
const waiting: Partial<Record<MessageRecord['deliveryStatus'], string>> = { sending: 'Sending…', queued: 'Queued' };

interface DeliveryLineProps {
  message: Pick<MessageRecord, 'deliveryStatus' | 'sendError' | 'clientMessageId'>;
  onRetry(clientMessageId: string): void;
}

/** How far an own message has got, until it has arrived. */
export function DeliveryLine({ message, onRetry }: DeliveryLineProps) {
  const { deliveryStatus, sendError, clientMessageId } = message;
  if (deliveryStatus !== 'failed') {
    const text = waiting[deliveryStatus];
    if (!text) return null;
    // The marker in sendError outranks both waiting texts.
    return <Line text={sendError === WAITS_FOR_READER ? 'Queued until they open Messages' : text} />;
  }
  // With "No room left." this reads "Failed · Tap to retry — No room left."
  const line = <Line text={`Failed · Tap to retry${sendError && ` — ${sendError}`}`} isFailed />;
  // Retrying needs the id, so without one the line can't be pressed.
  if (!clientMessageId) return line;
  return (
    <Touchable role="button" reach={10} onPress={() => onRetry(clientMessageId)} style={styles.retry}>
      {line}
    </Touchable>
  );
}

const Line = ({ text, isFailed = false }: { text: string; isFailed?: boolean }) => (
  <AppText
    type="caption"
    color={isFailed ? 'warn' : 'muted'}
    align="right"
    style={[styles.line, isFailed && styles.failed]}
  >
    {text}
  </AppText>
);

const styles = StyleSheet.create({
  retry: { alignSelf: 'flex-end', maxWidth: '100%' },
  line: { paddingTop: 4 },
  failed: { fontWeight: '700' },
});
