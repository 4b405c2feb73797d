// Dialogs of the lobby. A single file contains them all, and is loaded after the page.
export { PlayerDock } from '../playerDock/PlayerDock'
export { QuickPlayTierPicker } from '../tierPicker/QuickPlayTierPicker'
