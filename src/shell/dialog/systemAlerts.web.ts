import { Alert } from 'react-native';

import { appAlert } from './appAlert';

// In the browser React Native's own alerts show nothing. Packages that ask for one get the app's dialog.
Alert.alert = (title, message, buttons) =>
  appAlert(
    title,
    message,
    buttons?.map(({ text = 'OK', style, onPress }) => ({ text, style, onPress: () => onPress?.() })),
  );
