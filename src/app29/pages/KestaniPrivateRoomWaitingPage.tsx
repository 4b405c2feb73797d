/*
 * Gives invite links a place to land: a notice, four waiting seats and links onward to the lobby
 * and Quick Play. Nothing is loaded or joined here. The room id from the address is merely
 * displayed, so an unknown id looks the same as a real one.
 */
import { useParams } from 'react-router'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Card } from '../../shell/controls/Card'
import { ComingSoon } from '../comingSoon/ComingSoon'
import './KestaniPrivateRoomWaitingPage.css'

/**
 * Fixed placeholders, not real players. Each id serves as React key, visible label and end of a
 * test id, so the ids must differ.
 */
const SEAT_IDS = ['P1', 'P2', 'P3', 'P4']

/** The page that invite links open while private rooms of Kestani 29 are not available yet. */
export function KestaniPrivateRoomWaitingPage() {
  // Undefined if the route has no such parameter. The description then stays empty and the line
  // with the room is left out.
  const { roomId } = useParams()
  return (
    <KestaniHubFrame page="privateRoom">
      <div className="v-body k29-pr-page" data-testid="kestani29-pr-page">
        <p className="k29-notice" data-testid="kestani29-pr-tagline">
          <i>Multiplayer rooms are not yet online for Kestani 29.</i> <Bn>শীঘ্রই আসছে</Bn>
        </p>
        <Banner level={3} data-testid="kestani29-pr-banner">
          Seats
        </Banner>
        <div className="k29-pr-seats" data-testid="kestani29-pr-seats">
          {SEAT_IDS.map((seat) => (
            <Card key={seat} className="v-tile" data-testid={`kestani29-pr-seat-${seat}`}>
              <strong>{seat}</strong>
              <i aria-hidden="true" />
              <span className="v-note">Waiting</span>
            </Card>
          ))}
        </div>
        <ComingSoon
          code="pr"
          testId="kestani29-pr-empty"
          title="Multiplayer coming soon"
          nextSteps={['lobby', 'quickplay']}
          description={
            roomId && (
              <p className="v-eyebrow" data-testid="kestani29-pr-roomid">
                Room · {roomId}
              </p>
            )
          }
        >
          Private rooms are coming to Kestani 29 soon. In the meantime, try Quick Play against the bots — every hand
          still follows the certified 29-point ruleset (J = 3, 9 = 2, A = 1, 10 = 1) and the partner with the highest
          bid picks the trump.
        </ComingSoon>
      </div>
    </KestaniHubFrame>
  )
}
