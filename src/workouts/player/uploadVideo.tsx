/** "No video yet" and the upload's progress. */
export function UploadDialogs() {
  return null;
}
