/*
 * Catches errors thrown while its children draw and swaps them for a crash screen with a restart
 * button. React first calls `getDerivedStateFromError`, which sets the flag that `render` reads,
 * and then `componentDidCatch`, which logs. The flag is cleared only when a restart fails.
 */
import { Component, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { appHost } from '@/native/app';

import { color, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { Button } from '../widgets/Button';

interface ErrorBoundaryProps {
  children: ReactNode;
}

/** Shows the crash screen in place of whatever fails to draw. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { crashed: boolean }> {
  state = { crashed: false };

  static getDerivedStateFromError() {
    return { crashed: true };
  }

  componentDidCatch(error: unknown) {
    console.error('[ErrorBoundary]', error);
  }

  /**
   * If the reload is refused, the children are mounted afresh; should they throw again, the crash
   * screen returns. An arrow function keeps `this` when the button calls it.
   */
  restart = () => {
    appHost.reload().catch(() => this.setState({ crashed: false }));
  };

  render() {
    if (!this.state.crashed) return this.props.children;
    return (
      <View style={styles.screen}>
        <AppText type="head" align="center">
          Something went wrong
        </AppText>
        <AppText color="soft" align="center">
          The app hit an unexpected error.
        </AppText>
        <View style={styles.action}>
          <Button label="Restart App" onPress={this.restart} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    padding: space.xl,
    backgroundColor: color.ground,
  },
  action: { marginTop: space.l },
});
