import { useEffect, useState } from 'react';

import { subscribeConnectivity } from '@/core/connectivity';
import { logFailure } from '@/core/logFailure';

import { useRacesStore } from './store';

/** The races that anybody can enter, of one country at a time. They load while they are wanted. */
export function useRaceCatalog(isWanted: boolean, opensWith = '') {
  const [country, setCountry] = useState(opensWith);
  const [failed, setFailed] = useState<string | null>(null);
  const countries = useRacesStore((store) => store.countries);
  const events = useRacesStore((store) => store.eventsIn[country]);
  const loadEvents = useRacesStore((store) => store.loadEvents);

  useEffect(() => {
    if (!isWanted) return;
    const load = () => {
      setFailed(null);
      loadEvents(country || undefined).catch((error: unknown) => {
        logFailure('[running] the races could not be loaded', error);
        setFailed(country);
      });
    };
    load();
    return subscribeConnectivity((isOnline) => {
      if (isOnline) load();
    });
  }, [isWanted, country, loadEvents]);

  return {
    countries,
    country,
    /** Chooses a country; the chosen one is given up. */
    toggleCountry: (name: string) => setCountry((chosen) => (chosen === name ? '' : name)),
    /** Undefined until they are known. */
    events: country ? events : undefined,
    hasFailed: failed === country,
  };
}
