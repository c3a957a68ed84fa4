import { writeMessages } from './generate/messages';
import { writeScreens } from './generate/screens';

/** Writes the types that are generated from other files: those of the messages, and the table of screens. */
export function main() {
  writeMessages();
  writeScreens();
}
