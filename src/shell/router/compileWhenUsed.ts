import { StyleSheet } from 'react-native';

type Styles = Record<string, object>;

/**
 * The browser's part of React Native turns every style into CSS as soon as a file loads, also the many of what isn't in
 * sight. From here on it does so with each when that is first used.
 */
const compile = StyleSheet.create as (styles: Styles) => Styles;

StyleSheet.create = (<Named extends Styles>(styles: Named) => {
  const compiled = {} as Named;
  for (const name of Object.keys(styles)) {
    const keep = (style: object | undefined) =>
      Object.defineProperty(compiled, name, { value: style, enumerable: true });
    Object.defineProperty(compiled, name, {
      configurable: true,
      enumerable: true,
      get() {
        const style = compile({ [name]: styles[name]! })[name];
        keep(style);
        return style;
      },
    });
  }
  return compiled;
}) as typeof StyleSheet.create;
