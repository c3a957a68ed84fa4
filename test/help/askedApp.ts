import { MOODS, simulateApp } from './phoneApp';

// In the page: `/?app=ios&mood=slow` runs the game in a simulated app.

const query = new URLSearchParams(location.search);
const system = (['android', 'ios'] as const).find((name) => name === query.get('app'));
const mood = MOODS.find((name) => name === query.get('mood'));
if (system) simulateApp(system, mood);
