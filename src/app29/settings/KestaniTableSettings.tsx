/*
 * Renders the table settings as two sections of rows whose values come from outside the component.
 * Pacing, card back and language are read from the `kestaniPrefs` record and written back through
 * `change`. The motion switch takes another path: its state and its handler both come from
 * `useKestaniMotionSwitch`, so it never passes through `change`.
 */
import { useKestaniMotionSwitch } from '../../game29/page/useKestaniMotion'
import { type KestaniPrefs, kestaniPrefs } from '../../game29/prefs/kestaniPrefs'
import { SelectRow } from '../../lobby/settingsKit/SelectRow'
import { SettingsSection } from '../../lobby/settingsKit/SettingsSection'
import { ToggleRow } from '../../lobby/settingsKit/ToggleRow'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { CARD_BACK_OPTIONS, LANGUAGE_OPTIONS, PACING_OPTIONS } from './kestaniPrefOptions'

/** Settings for the Kestani 29 table. */
export function KestaniTableSettings() {
  const prefs = useLocalRecord(kestaniPrefs)
  const motion = useKestaniMotionSwitch()
  // Merges the changed fields into the record. The inner `prefs` shadows the rendered one on
  // purpose of scope: the merge starts from the value that `update` hands over. `next` is spread
  // last so that it wins, and fields it lacks survive: `{ pacing: 'swift' }` leaves `cardBack` and
  // `language` as they were. A key passed explicitly as undefined would overwrite the stored
  // value.
  const change = (next: Partial<KestaniPrefs>) => kestaniPrefs.update((prefs) => ({ ...prefs, ...next }))
  return (
    <>
      <SettingsSection
        title="Gameplay"
        description="Bot pacing + hidden-trump reveal cinematic."
        testId="kestani29-settings-gameplay"
      >
        <SelectRow
          testId="kestani29-select-pacing"
          name="Match pacing"
          desc="How quickly bots play their cards between tricks."
          value={prefs.pacing}
          options={PACING_OPTIONS}
          onChange={(pacing) => change({ pacing })}
        />
        <ToggleRow
          testId="kestani29-toggle-reduce-motion"
          name="Reduce motion"
          desc="Skips the trump-reveal cinematic + trick-collect cascade animation. The system 'prefers-reduced-motion' setting is also respected."
          checked={motion.isReduced}
          onChange={motion.onChange}
        />
      </SettingsSection>
      <SettingsSection
        title="Display"
        description="Card-back finish and table language. The Zarimel palette is fixed (premium positioning)."
        testId="kestani29-settings-display"
      >
        <SelectRow
          testId="kestani29-select-cardback"
          name="Card-back finish"
          desc="Your choice is kept. The table does not wear it yet."
          value={prefs.cardBack}
          options={CARD_BACK_OPTIONS}
          onChange={(cardBack) => change({ cardBack })}
        />
        <SelectRow
          testId="kestani29-select-language"
          name="Table language"
          desc="Your choice is kept. For now the table speaks English."
          value={prefs.language}
          options={LANGUAGE_OPTIONS}
          onChange={(language) => change({ language })}
        />
      </SettingsSection>
    </>
  )
}
