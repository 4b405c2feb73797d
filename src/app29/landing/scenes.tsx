/*
 * Renders the landing scenes between the hero and the final call. Each one passes its id and
 * headings to KestaniScene, which builds the section, and fills it with a list from landingTexts.
 * The scenes take no props and keep no state, so a change of content is made in the texts and a
 * change of markup here. The ids are checked against the landing tabs by their type.
 */
import { Bn } from '../../game29/brand/Bn'
import { Chip } from '../../shell/controls/Card'
import { KestaniScene, slugOf } from './KestaniScene'
import {
  KESTANI_BOT_TIERS,
  KESTANI_FRIENDS_SCENE,
  KESTANI_HOW_TO_STEPS,
  KESTANI_LANDING_MODES,
  KESTANI_REASONS,
} from './landingTexts'
import { StepPicture } from './StepPicture'
import '../../shell/controls/layout.css'
import './scenes.css'

/**
 * An ordered list, since the steps follow one another. The visible number is the index plus one,
 * and the step id serves both as key and as the choice of the picture.
 */
export const HowScene = () => (
  <KestaniScene id="how" title="How to Play" bengali="কীভাবে খেলবে">
    <ol className="k29-land-steps">
      {KESTANI_HOW_TO_STEPS.map(({ id, title, body }, index) => (
        <li key={id} className="v-card" data-lifts>
          <span className="k29c-coin k29-land-disc">{index + 1}</span>
          <div>
            <h3 className="v-heading">{title}</h3>
            <p>{body}</p>
          </div>
          <StepPicture step={id} />
        </li>
      ))}
    </ol>
  </KestaniScene>
)

/**
 * The image has an empty alt text, because the heading below it already names the mode. Its width
 * and height let the browser keep the space free until the lazily loaded file arrives, so the
 * cards do not jump. The cards are not clickable, even for modes that can be played.
 */
export const ModesScene = () => (
  <KestaniScene id="modes" title="Modes" bengali="খেলার মোড">
    <ul className="k29-land-cards">
      {KESTANI_LANDING_MODES.map(({ title, titleBn, body, pictureFile, isComing }) => (
        <li
          key={title}
          className="v-card v-panel k29-land-card"
          data-lifts
          data-art={pictureFile}
          data-testid={`kestani29-mode-${slugOf(title)}`}
        >
          <img src={`/kestani-art/${pictureFile}.webp`} width={360} height={230} alt="" loading="lazy" />
          <h3 className="v-heading">{title}</h3>
          <Bn as="p">{titleBn}</Bn>
          <p>{body}</p>
          {isComing && <Chip tone="gold">Coming soon</Chip>}
        </li>
      ))}
    </ul>
  </KestaniScene>
)

/**
 * The Roman numeral is hidden from screen readers, as the name already tells the tiers apart. The
 * test ids, such as `kestani29-tier-casual`, are the same as those of the TierChips buttons in the
 * lobby, so a test must know which page it is on.
 */
export const TiersScene = () => (
  <KestaniScene id="tiers" title="Bot Tiers" bengali="তিনটি স্তর">
    <ul className="k29-land-tiers">
      {KESTANI_BOT_TIERS.map(({ pip, name, body, meta }) => (
        <li key={name} className="v-card" data-testid={`kestani29-tier-${name.toLowerCase()}`}>
          <span className="k29-land-pip" aria-hidden="true">
            {pip}
          </span>
          <div>
            <h3 className="v-heading">{name}</h3>
            <p>{body}</p>
          </div>
          <small className="v-eyebrow">{meta}</small>
        </li>
      ))}
    </ul>
  </KestaniScene>
)

/**
 * The icon is decoration and hidden from screen readers. In the test ids slugOf replaces only
 * white space and keeps existing hyphens: 'Race-to-29 ruleset' becomes
 * `kestani29-why-race-to-29-ruleset`.
 */
export const WhyScene = () => (
  <KestaniScene id="why" title="Why Kestani 29" bengali="কেন কেস্তানি ২৯">
    <ul className="k29-land-reasons">
      {KESTANI_REASONS.map(({ icon, iconBengali, title, body }) => (
        <li key={title} data-testid={`kestani29-why-${slugOf(title)}`}>
          <span className="k29c-coin k29-land-disc" aria-hidden="true">
            {iconBengali ? <Bn>{icon}</Bn> : icon}
          </span>
          <h3 className="v-heading">{title}</h3>
          <p>{body}</p>
        </li>
      ))}
    </ul>
  </KestaniScene>
)

/**
 * The heading may differ from the tab label 'Friends', since scrolling goes by the scene id. The
 * cards share the class `k29-land-card` with ModesScene, so a change to that style affects both
 * lists, although these cards have no picture.
 */
export const FriendsScene = () => (
  <KestaniScene id="friends" title="Friends & Family" bengali="বন্ধু ও পরিবার">
    <ul className="k29-land-cards">
      {KESTANI_FRIENDS_SCENE.map(({ id, title, titleBn, body, isComing }) => (
        <li key={id} className="v-card v-panel k29-land-card" data-lifts data-testid={`kestani29-friends-${id}`}>
          <h3 className="v-heading">{title}</h3>
          <Bn as="p">{titleBn}</Bn>
          <p>{body}</p>
          {isComing && <Chip tone="gold">Coming soon</Chip>}
        </li>
      ))}
    </ul>
  </KestaniScene>
)
