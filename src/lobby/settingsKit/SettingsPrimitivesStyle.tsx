import cards from './settingsCards.css?inline'
import panel from './settingsPanel.css?inline'
import rows from './settingsRows.css?inline'

/** The look of the settings kit. A page that uses the kit draws it once. */
export const SettingsPrimitivesStyle = () => <style data-velmora-settings-primitives="">{panel + rows + cards}</style>
