import { bringApp, MOODS } from './phoneApp';

// In the page: `/?app=ios&mood=slow` plays in a pretended app.

const query = new URLSearchParams(location.search);
const system = (['android', 'ios'] as const).find((name) => name === query.get('app'));
const mood = MOODS.find((name) => name === query.get('mood'));
if (system) bringApp(system, mood);
