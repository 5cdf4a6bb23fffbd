export { Circle, Path, Polyline, Rect, Svg } from 'react-native-svg';
