import { Component, type ReactNode } from 'react';
import { ErrorFallbackPage } from './error-fallback-page';

interface Props {
  onError: (error: Error) => void;
  children: ReactNode;
}

/** A fault in a screen is reported, and a page that leads home takes its place. */
export class ErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }
  override componentDidCatch(error: Error) {
    this.props.onError(error);
  }
  override render() {
    return this.state.failed ? <ErrorFallbackPage /> : this.props.children;
  }
}
