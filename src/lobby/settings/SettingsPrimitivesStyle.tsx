import sheet from './settingsPrimitives.css?inline'

/** The look of the settings kit. A page that uses the kit draws it once. */
export const SettingsPrimitivesStyle = () => <style data-velmora-settings-primitives="">{sheet}</style>
