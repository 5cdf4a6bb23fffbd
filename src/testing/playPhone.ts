import { server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';

import { json } from './answers';

const PHONE = '/api/demo/health-connect/';

interface Phone {
  /** By the names of their types, in the shapes of react-native-health-connect. */
  records?: Record<string, object[]>;
  /** The types that the app may read, whatever the person says. */
  granted?: string[];
  sdkStatus?: number;
  /** Answers the app's other requests. */
  answer?(request: HttpRequest): ReturnType<typeof server.answer>;
}

/** Gives the device a health platform that holds these records. */
export function playPhone({ records = {}, granted = ['ExerciseSession'], sdkStatus = 3, answer }: Phone): void {
  const permissions = granted.map((recordType) => ({ accessType: 'read', recordType }));
  server.answer = (request) => {
    if (request.url.includes(PHONE)) return json({ sdkStatus, granted: permissions, records });
    return answer?.(request) ?? json({});
  };
  // What is read there is logged line by line.
  jest.spyOn(console, 'log').mockImplementation(() => {});
}
