import type { ReactNode } from 'react'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { SUPPORT_MAIL } from '../../shell/product/contacts'
import type { CalendarEvent } from '../calendar/eventCalendar'
import { wholeNumberText as coins } from '../prizes/coinTexts'
import type { PrizeHeadline } from '../prizes/prizeHeadline'
import { type PrizePoolSummary, splitPrizePool } from '../prizes/prizePool'
import '../../shell/styles/reading.css'
import './EventRulesDrawer.css'

type EventRulesDrawerProps = {
  event: CalendarEvent
  economy: PrizePoolSummary
  prize: PrizeHeadline | null
  onClose: () => void
}

export const EventRulesDrawer = ({ event, economy, prize, onClose }: EventRulesDrawerProps) => (
  <Dialog labelledBy="edv-rules-title" testId="event-detail-rules-drawer" onDismiss={onClose}>
    <div className="v-sheet edv-drawer">
      <header>
        <h2 className="v-heading" id="edv-rules-title">
          Tournament rules · {event.title}
        </h2>
        <CloseButton
          isInHeading
          aria-label="Close tournament rules"
          data-testid="event-detail-rules-close"
          onClick={onClose}
        />
      </header>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: scrolling by keyboard */}
      <div className="edv-drawer-body v-reading" tabIndex={0} role="group" aria-labelledby="edv-rules-title">
        <RulesGroup heading="Entry & progression">
          <li>
            Entry is <code>{coins(economy.entryCoinsPerPlayer)}</code> Velmora Coins per player.
          </li>
          <li>
            Entry is paid <b>once</b> at registration (Open Round).
          </li>
          <li>
            Qualified pairs do <b>not</b> pay again for Cup Bracket or Final Table.
          </li>
          <li>Format is 2v2 pairs · partners are drawn from the standings when the Open Round ends.</li>
          <li>
            Up to {economy.capacityPairs} pairs go into the bracket; the standings of the Open Round decide seeding.
          </li>
          <li>Qualified pairs advance automatically — no re-registration.</li>
          <li>
            The organisers arrange the matches of Cup Bracket and Final Table and enter their results. No table opens by
            itself. Reach them at <a href={`mailto:${SUPPORT_MAIL}`}>{SUPPORT_MAIL}</a>.
          </li>
        </RulesGroup>
        <RulesGroup heading="Prize pool">
          {economy.mode === 'guaranteed_launch' ? (
            <GuaranteedPool economy={economy} />
          ) : (
            <ProjectedPool economy={economy} />
          )}
          <li>
            Final-bracket prize split: <b>50% / 25% / 15% / 10%</b> for 1st / 2nd / 3rd / 4th.
          </li>
          {prize && (
            <li>
              Per-pair payouts: <code>{splitPrizePool(prize.coins).map(coins).join(' / ')}</code>.
            </li>
          )}
          <li>
            Prizes are shown <b>per pair</b> · split equally between partners.
          </li>
          <li>Pairs that are level share their prizes, as when a final is not played.</li>
          <li>Prizes are paid after final results are confirmed.</li>
        </RulesGroup>
        <RulesGroup heading="Refunds & cancellation">
          <li>Entry is refunded if the event is cancelled, as it is when none of its matches is played.</li>
          <li>Entry is refunded if the minimum player requirement is not reached.</li>
          <li>Entry locks when registration closes.</li>
        </RulesGroup>
        <RulesGroup heading="Currency">
          <li>
            All amounts are virtual <b>Velmora Coins</b> — an in-game currency that lives only inside Velmora 304.
          </li>
          <li>Coins are earned through play, daily rewards, and progression. Virtual play only.</li>
        </RulesGroup>
      </div>
    </div>
  </Dialog>
)

const RulesGroup = ({ heading, children }: { heading: string; children: ReactNode }) => (
  <section>
    <h3>{heading}</h3>
    <ul>{children}</ul>
  </section>
)

const GuaranteedPool = ({ economy }: { economy: PrizePoolSummary }) => (
  <>
    <li>
      <b>{coins(economy.displayedPrizePool)}</b> Velmora Coins — guaranteed launch prize pool.
    </li>
    <li>
      Standard 95% pool at full capacity would be <code>{coins(economy.standardPrizePoolAtCapacity)}</code> — the launch
      bonus adds an extra <code>{coins(economy.launchBonusOverStandard)}</code>.
    </li>
    <li>
      Economy sink from entries: <code>{coins(economy.economySinkAtCapacity)}</code> Velmora Coins.
    </li>
  </>
)

const ProjectedPool = ({ economy }: { economy: PrizePoolSummary }) => (
  <>
    <li>
      Projected prize pool at full {economy.capacityPlayers}-player field: <b>{coins(economy.displayedPrizePool)}</b>{' '}
      Velmora Coins.
    </li>
    <li>
      Standard formula: <b>95%</b> of collected entries goes to the prize pool, <b>5%</b> to the economy sink.
    </li>
    <li>
      At full capacity: collected <code>{coins(economy.collectedAtCapacity)}</code> · pool{' '}
      <code>{coins(economy.displayedPrizePool)}</code> · sink <code>{coins(economy.economySinkAtCapacity)}</code>.
    </li>
  </>
)
