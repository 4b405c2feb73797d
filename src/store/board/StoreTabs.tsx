/*
 * Defines the store's two sections and the tab bar that switches between them. The bar and
 * `storePanelLinks` both build the panel's id with `panelId`, which keeps a tab and its panel
 * connected.
 */
import { Tabs } from '../../shell/controls/Tabs'

export const STORE_TAB_PARAM = 'tab'

export type StoreTab = 'packs' | 'free'

/**
 * Only the exact text `free` selects the free section; null, empty or unknown text falls back to
 * `packs`.
 */
export const parseStoreTab = (text: string | null | undefined): StoreTab => (text === 'free' ? 'free' : 'packs')

const TABS: readonly { id: StoreTab; icon: string; label: string }[] = [
  { id: 'packs', icon: '🪙', label: 'Coin Packs' },
  { id: 'free', icon: '✨', label: 'Free Rewards' },
]

const panelId = (tab: StoreTab) => `store-tab-panel-${tab}`

/** Returns the attributes that connect a panel with its tab. */
export const storePanelLinks = (tab: StoreTab) => ({
  id: panelId(tab),
  role: 'tabpanel',
  'aria-label': TABS.find(({ id }) => id === tab)?.label,
  'data-tab': tab,
  'data-testid': panelId(tab),
})

export const StoreTabs = ({ tab, onChoose }: { tab: StoreTab; onChoose: (tab: StoreTab) => void }) => (
  <Tabs
    className="store-tabs"
    label="Coin Store sections"
    testId="store-tabs"
    selected={tab}
    onSelect={onChoose}
    panelId={panelId(tab)}
    tabs={TABS.map(({ id, icon, label }) => ({
      id,
      testId: `store-tab-${id}`,
      label: (
        <>
          <span aria-hidden="true">{icon}</span> {label}
        </>
      ),
    }))}
  />
)
