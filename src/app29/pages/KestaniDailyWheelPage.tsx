import { SpinningWheel } from '../../economy/daily/SpinningWheel'
import { WheelPanel } from '../../economy/daily/WheelPanel'
import { usePlayer } from '../../economy/player/usePlayer'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Button } from '../../shell/controls/Button'
import { KestaniWheelFace } from '../wheel/KestaniWheelFace'
import './KestaniDailyWheelPage.css'

/** Preview of the prize wheel planned for a later season. */
export function KestaniDailyWheelPage() {
  const { name } = usePlayer()
  return (
    <KestaniHubFrame page="dailyWheel">
      <div className="wheel-frame k29-dw-frame" data-testid="kestani29-daily-wheel-frame">
        <WheelPanel
          wheel={
            <div className="k29-dw-host" data-testid="kestani29-daily-wheel-host">
              <SpinningWheel
                face={<KestaniWheelFace />}
                hub={
                  <text lang="bn" y="7" textAnchor="middle">
                    কে
                  </text>
                }
              />
            </div>
          }
          eyebrow={`Free Every Day · ${name}`}
          title="Spin the Bengali Wheel"
          description={
            <>
              <Bn>কেস্তানি ২৯ · দৈনিক চাকা</Bn>
              <br />
              Every slot a small reward — coins, XP, partnership charms. The wheel arrives with Kestani 29's reward
              economy in the next season.
            </>
          }
        >
          <Banner level={3} data-testid="kestani29-daily-wheel-banner">
            Today's Spin
          </Banner>
          <Button disabled aria-disabled className="k29-dw-spin" data-testid="kestani29-daily-wheel-spin-btn">
            <span>
              Opens next season
              <Bn as="div">পরের মৌসুমে খুলবে</Bn>
            </span>
          </Button>
        </WheelPanel>
      </div>
    </KestaniHubFrame>
  )
}
