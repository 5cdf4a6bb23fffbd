import { configure } from '@testing-library/dom';

// `waitFor` gives up after a second by itself, which a busy machine takes for a start.
configure({ asyncUtilTimeout: 15_000 });
