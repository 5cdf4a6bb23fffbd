// What the forms of the app are made of. `useForm` keeps what is typed, and no other piece does. None checks a value but for
// numbers: `typedNumber.ts` reads what is typed everywhere.
export * from './options';
export * from './palette';
export { Chip, ChipRow } from './Chip';
export { DayDots } from './DayDots';
export { DraftNote } from './DraftNote';
export { ErrorBox } from './ErrorBox';
export { FieldLabel } from './FieldLabel';
export { FieldProblem } from './FieldProblem';
export { FormInput } from './FormInput';
export { FormScroller } from './FormScroller';
export { LabelledField } from './LabelledField';
export { OptionCard, OptionGroup } from './OptionCard';
export { PickerField } from './PickerField';
export { PrimaryButton } from './PrimaryButton';
export { SectionCard } from './SectionCard';
export { Segmented } from './Segmented';
export { SportGrid } from './SportGrid';
export { StageBar } from './StageBar';
export { StageDots } from './StageDots';
export { numberProblem, readNumber, type NumberKind } from './typedNumber';
export { useBegun, useForm, type Form } from './useForm';
