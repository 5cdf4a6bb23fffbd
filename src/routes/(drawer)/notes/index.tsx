export { NotesScreen as default } from '@/account/notes/screens/NotesScreen';
