export const STORE_TAB_PARAM = 'tab'

export type StoreTab = 'packs' | 'free'

export const parseStoreTab = (text: string | null | undefined): StoreTab => (text === 'free' ? 'free' : 'packs')

const TABS: readonly { id: StoreTab; sign: string; label: string }[] = [
  { id: 'packs', sign: '🪙', label: 'Coin Packs' },
  { id: 'free', sign: '✨', label: 'Free Rewards' },
]

const buttonId = (tab: StoreTab) => `store-tab-button-${tab}`
const panelId = (tab: StoreTab) => `store-tab-panel-${tab}`

/** What makes an element the panel of a tab. */
export const storePanelLinks = (tab: StoreTab) => ({
  id: panelId(tab),
  role: 'tabpanel',
  'aria-labelledby': buttonId(tab),
  'data-tab': tab,
  'data-testid': panelId(tab),
})

export const StoreTabs = ({ tab, onChoose }: { tab: StoreTab; onChoose: (tab: StoreTab) => void }) => (
  <div className="store-tabs" role="tablist" aria-label="Coin Store sections" data-testid="store-tabs">
    {TABS.map(({ id, sign, label }) => (
      <button
        key={id}
        type="button"
        role="tab"
        id={buttonId(id)}
        aria-controls={panelId(id)}
        aria-selected={id === tab}
        data-active={id === tab}
        data-testid={`store-tab-${id}`}
        onClick={() => onChoose(id)}
      >
        <span aria-hidden="true">{sign}</span> {label}
      </button>
    ))}
  </div>
)
