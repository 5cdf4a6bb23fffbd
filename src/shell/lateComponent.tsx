import { useLayoutEffect, useState, type ComponentType } from 'react';

/**
 * A component whose code comes when it is first drawn; until then `Waiting` stands there, or nothing. React's own `lazy`
 * would hold it back for 300 ms once it had to wait at all, however soon the code was there.
 */
export function lateComponent<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  Waiting?: ComponentType,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined;
  return function LateComponent(props: Props) {
    const [Component, setComponent] = useState(() => loaded);
    useLayoutEffect(() => {
      if (Component) return;
      load().then(
        (component) => {
          loaded = component;
          setComponent(() => component);
        },
        // Thrown while drawing, it reaches the error boundary around this place.
        (error: unknown) =>
          setComponent(() => {
            throw error;
          }),
      );
    }, [Component]);
    if (Component) return <Component {...props} />;
    return Waiting ? <Waiting /> : null;
  };
}
