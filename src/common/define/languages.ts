/** Texts by their number, for each language. Screens carry their own; 433 is the game's title. */
export const languages = {
  en: {
    label_text: { 21: 'Ten thousand', 26: 'A hundred million', 433: 'Star Whale Grounds' },
    sprite_name: { 1: 'login/game_icon2' },
  },
  zh: {
    label_text: { 21: '万', 26: '亿', 433: '星鲸猎场' },
    sprite_name: { 1: 'login/game_icon' },
  },
};
