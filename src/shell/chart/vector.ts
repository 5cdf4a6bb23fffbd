export { Circle, Polyline, Rect, Svg } from 'react-native-svg';
