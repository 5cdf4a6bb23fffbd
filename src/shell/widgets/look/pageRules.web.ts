import { TAB_BAR_HEIGHT, tabBarBottomOffset } from '../../tabs/barGeometry';
import { color, space } from '../../theme';
import { addPageStyle } from './addPageStyle';

/** What a keyboard comes to scrolls into sight, and would end behind the tab bar. */
const BAR = tabBarBottomOffset(0) + TAB_BAR_HEIGHT + space.s;

// `:where` lets the styles of a component win over these.
addPageStyle(`
:root{color-scheme:dark}
:where(:focus-visible){outline:2px solid ${color.accent};outline-offset:2px}
:where(:focus-visible:not(input,textarea)){scroll-margin-bottom:${BAR}px}
:where(*){scrollbar-width:thin;scrollbar-color:${color.outline} transparent}
input,textarea{caret-color:${color.accent}}
::selection{color:${color.text};background:${color.accentLine}}
dialog::backdrop{background:none}
input:-webkit-autofill{-webkit-text-fill-color:${color.text};box-shadow:inset 0 0 0 99px ${color.card}}
`);
