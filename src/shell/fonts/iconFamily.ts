/** The toolkit's own icons ask for the font by this name as well, so that it loads once. */
export const iconFamily = 'material-community';
