/*
 * Holds the Hindi texts. The table may be partial: for a key without an entry here, such as
 * `lobby_quick_play`, `translate` falls back to English.
 */
import type { StringKey } from './strings'

export const STRINGS_HI: Partial<Record<StringKey, string>> = {
  bid: 'बोली',
  confirm: 'पुष्टि करें',
  pass: 'पास',
  trump: 'तुरुप',
  your_turn: 'आपकी बारी',
  score: 'अंक',
  play: 'खेलें',
  rules: 'नियम',
  dealer: 'पत्ते बाँटने वाला',
  player: 'खिलाड़ी',
  team_a: 'टीम A',
  team_b: 'टीम B',
  hand_complete: 'हाथ पूरा हुआ',
  trick_won: 'चाल जीती',
  loading: 'लोड हो रहा है',
  settings: 'सेटिंग्स',
  history: 'इतिहास',
  help: 'सहायता',
  connected: 'जुड़ा हुआ',
  offline: 'ऑफ़लाइन',
}
