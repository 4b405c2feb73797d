// The dialogs of the lobby. Browsers download them as one file, once the page is visible.
export { PlayerDock } from '../playerDock/PlayerDock'
export { QuickPlayTierPicker } from '../tierPicker/QuickPlayTierPicker'
