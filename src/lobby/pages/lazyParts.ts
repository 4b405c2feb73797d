// Dialogs of the lobby that are loaded after the page. Bundled in one chunk.
export { PlayerDock } from '../playerDock/PlayerDock'
export { QuickPlayTierPicker } from '../tierPicker/QuickPlayTierPicker'
