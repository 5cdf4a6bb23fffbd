import { render } from '@testing-library/react-native';
import { CameraView } from 'expo-camera';

import { CodeCamera } from './CodeCamera';

test('the camera, which would start again for a change of its own, goes on while a code is looked up', () => {
  const onCode = jest.fn();
  const { rerender, UNSAFE_getByType } = render(<CodeCamera kinds={['ean13']} onCode={onCode} />);
  const { onBarcodeScanned } = UNSAFE_getByType(CameraView).props;
  rerender(<CodeCamera kinds={['ean13']} />);
  expect(UNSAFE_getByType(CameraView).props.onBarcodeScanned).toBe(onBarcodeScanned);
  onBarcodeScanned({ data: '1' });
  expect(onCode).not.toHaveBeenCalled();
});
