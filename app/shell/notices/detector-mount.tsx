import { useEffect } from 'react';
import { useStores } from '../../core/use-stores';

/** Watches the connection for as long as the application is there. */
export function DetectorMount() {
  const { detector } = useStores();
  useEffect(() => {
    detector.onDetectorDidMount();
    return detector.onDetectorWillUnmount;
  }, [detector]);
  return null;
}
