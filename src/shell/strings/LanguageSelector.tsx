/*
 * Shows a button with the current language code and, once it is clicked, a menu of the enabled
 * languages. The choice lives in `useStoredLocale`, which reads it from storage at the start and
 * writes it back after a change, so this component only calls the setter. Whether the menu is open
 * and on which side it hangs is local state. With fewer than two enabled languages, a hidden
 * placeholder takes the place of the button.
 */
import { useEffect, useRef, useState } from 'react'
import { GlobeIcon } from './GlobeIcon'
import '../controls/controls.css'
import './LanguageSelector.css'
import { ENABLED_LOCALES, NATIVE_NAMES } from './locales'
import { useStoredLocale } from './useStoredLocale'

type LanguageSelectorProps = { compact?: boolean; testId?: string }

export function LanguageSelector({ compact = false, testId = 'language-selector' }: LanguageSelectorProps) {
  const [locale, setLocale] = useStoredLocale()
  const [open, setOpen] = useState(false)
  // The initial value is never seen, because each click on the button measures the side before the
  // menu opens.
  const [side, setSide] = useState<'left' | 'right'>('right')
  const root = useRef<HTMLDivElement>(null)

  // The document listeners exist only while the menu is open. The cleanup runs when `open` changes
  // or the component is removed.
  useEffect(() => {
    if (!open) return
    const onMouseDown = (event: MouseEvent) => {
      // The button lies inside `root`, so pressing it does not close the menu here. Otherwise the
      // click that follows would find the menu closed and open it again.
      if (!(event.target instanceof Node && root.current?.contains(event.target))) setOpen(false)
    }
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key === 'Escape') setOpen(false)
    }
    document.addEventListener('mousedown', onMouseDown)
    document.addEventListener('keydown', onKeyDown)
    return () => {
      document.removeEventListener('mousedown', onMouseDown)
      document.removeEventListener('keydown', onKeyDown)
    }
  }, [open])

  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on every render.
  if (ENABLED_LOCALES.length < 2)
    return <span data-testid={testId} data-disabled="true" aria-hidden="true" style={{ display: 'none' }} />

  return (
    <div ref={root} className={compact ? 'lang-selector compact' : 'lang-selector'} data-testid={testId}>
      <button
        type="button"
        className="v-button lang-pill"
        data-testid="language-selector-toggle"
        aria-label="Language"
        aria-haspopup="listbox"
        aria-expanded={open}
        onClick={({ currentTarget }) => {
          // The menu is wider than its button, so it opens towards the centre of the page.
          setSide(currentTarget.getBoundingClientRect().left < window.innerWidth / 2 ? 'left' : 'right')
          setOpen(!open)
        }}
      >
        <GlobeIcon />
        <span className="lang-code">{locale.toUpperCase()}</span>
      </button>
      {open && (
        <div
          className={`v-card lang-menu ${side}`}
          role="listbox"
          aria-label="Language"
          data-testid="language-selector-menu"
        >
          {ENABLED_LOCALES.map((option) => (
            <button
              key={option}
              type="button"
              role="option"
              aria-selected={option === locale}
              className={option === locale ? 'lang-option active' : 'lang-option'}
              data-testid={`language-option-${option}`}
              onClick={() => {
                setLocale(option)
                setOpen(false)
              }}
            >
              <span className="native">{NATIVE_NAMES[option]}</span>
              <span className="v-chip">{option.toUpperCase()}</span>
            </button>
          ))}
        </div>
      )}
    </div>
  )
}
