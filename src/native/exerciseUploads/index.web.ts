export { appWorker as exerciseUploadWorker } from './appWorker';
