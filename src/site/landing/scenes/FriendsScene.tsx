/*
 * Presents playing with friends: a list of features on one side and a mock-up of the friends page
 * on the other. `FriendsScene` maps the features to list items and then places `FriendsDemo`,
 * which builds its cards from `DemoFriend`, `Card` and `Portrait`. The mock-up uses fixed names
 * and texts and reads no account or presence data. One value is real, the time to join, which
 * comes from the invite code.
 */
import { SECONDS_TO_JOIN } from '../../../online/invites/inviteTime'
import { Card } from '../../../shell/controls/Card'
import { Eyebrow } from '../../../shell/controls/Eyebrow'
import { Portrait } from '../../../shell/controls/Portrait'
import './Scene.css'
import './FriendsScene.css'

/**
 * The seconds are put into the text once, when the module is loaded. Taking them from
 * `SECONDS_TO_JOIN` keeps the promise on this page equal to the constant of the invites. Titles
 * serve as React keys, so they must differ.
 */
const FEATURES = [
  {
    icon: '●',
    title: 'Live presence at a glance',
    text: 'Green and pulsing when a friend is online, amber in a game, dimmed when away. It changes as they do.',
  },
  {
    icon: '▸',
    title: 'One-tap invite to your table',
    text: `Tap Invite and the room is there. Your friend sees it on any screen, with ${SECONDS_TO_JOIN} seconds to join.`,
  },
  {
    icon: '🎙',
    title: 'In-table voice chat',
    text: 'Talk at private tables, push-to-talk or with an open microphone. Mute whom you like.',
  },
]

export function FriendsScene() {
  return (
    <section id="scene-friends" className="land-scene land-friends" aria-labelledby="friends-scene-title">
      <div className="land-friends-words">
        <Eyebrow className="land-eyebrow">Built for the table you already have</Eyebrow>
        <h2 id="friends-scene-title">Play with friends, live.</h2>
        <p className="land-lead">
          See who is online, invite in one tap and talk at the table, as lively as cards at home.
        </p>
        <ul>
          {FEATURES.map(({ icon, title, text }) => (
            <li key={title}>
              <span className="land-sign" aria-hidden="true">
                {icon}
              </span>
              <div>
                <b>{title}</b>
                <p>{text}</p>
              </div>
            </li>
          ))}
        </ul>
      </div>
      <FriendsDemo />
    </section>
  )
}

/** A static example of the friends page. */
function FriendsDemo() {
  // `aria-hidden` keeps the example out of the accessibility tree, and `inert` stops focus and
  // clicks, so nobody can try to accept an invitation that does not exist. The answers are spans,
  // not buttons, for they do nothing. The seven voice bars start one after another: bar 1 after
  // 0.05 s, bar 2 after 0.2 s and bar 7 after 0.05 + 6 × 0.15 = 0.95 s.
  return (
    <div className="land-demo" aria-hidden="true" inert>
      <DemoFriend name="Rizan" state="Online" />
      <DemoFriend name="Kavya" state="In Game" isBusy />
      <Card as="div" className="land-demo-card land-demo-invite">
        <Portrait photo={null} letter="R" />
        <div>
          <p>
            <b>Rizan</b> invited you to a private table
          </p>
          <p className="v-note">
            Join their table <code>VLM304</code>
          </p>
          <span className="land-demo-time" />
          <div className="land-demo-answers">
            <span className="land-demo-answer">Decline</span>
            <span className="land-demo-answer is-chosen">Join Table</span>
          </div>
        </div>
      </Card>
      <Card as="div" className="land-demo-card">
        <Portrait photo={null} letter="🎙" />
        <div>
          <b>Voice connected</b>
          <small className="v-note">Private Play · 4 seats</small>
        </div>
        <span className="land-demo-voice">
          {[1, 2, 3, 4, 5, 6, 7].map((bar) => (
            <i key={bar} style={{ animationDelay: `${0.05 + (bar - 1) * 0.15}s` }} />
          ))}
        </span>
      </Card>
    </div>
  )
}

function DemoFriend({ name, state, isBusy }: { name: string; state: string; isBusy?: boolean }) {
  // With no photo given, the portrait gets the first letter of the name, “K” for Kavya. For an
  // empty name `name[0]` is undefined, and the fallback passes an empty string instead. `isBusy`
  // may be left out, as it is for Rizan; the card then gets undefined for `data-busy`, not false.
  return (
    <Card as="div" className="land-demo-card" data-busy={isBusy}>
      <Portrait photo={null} letter={name[0] ?? ''} />
      <div>
        <b>{name}</b>
        <span className="land-demo-state">
          <i />
          {state}
        </span>
      </div>
      <span className="land-demo-answer">Invite</span>
    </Card>
  )
}
