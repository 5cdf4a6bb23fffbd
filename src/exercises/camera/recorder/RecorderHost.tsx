/** The phone's camera draws itself. */
export const RecorderHost = () => null;
