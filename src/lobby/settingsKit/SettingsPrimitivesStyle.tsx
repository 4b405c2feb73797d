import cards from './settingsCards.css?inline'
import panel from './settingsPanel.css?inline'
import rows from './settingsRows.css?inline'

/** Styles of the settings components. Each page that uses them renders this once. */
export const SettingsPrimitivesStyle = () => <style data-velmora-settings-primitives="">{panel + rows + cards}</style>
