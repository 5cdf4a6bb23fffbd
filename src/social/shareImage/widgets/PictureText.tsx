import { AppText, type AppTextProps } from '@/shell/widgets/AppText';

/** Text in a picture: for whoever gets it, so the phone's own text size must not change it. */
export const PictureText = (text: AppTextProps) => <AppText allowFontScaling={false} {...text} />;
