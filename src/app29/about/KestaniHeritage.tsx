/*
 * Renders the heritage section of the about page: where the game's name comes from, a Bengali
 * tagline, and the studio's games as a list. The list is built from STUDIO_GAMES, whose first two
 * names come from PRODUCTS, so a renamed product changes here too.
 */
import { Bn } from '../../game29/brand/Bn'
import { PRODUCTS } from '../../shell/product/product'
import { InfoGroup } from '../../site/info/InfoPanel'
import './familyPortraits.css'
import '../../shell/controls/layout.css'
import './KestaniHeritage.css'

/** The studio's card games, each with its name in its original script. */
const STUDIO_GAMES = [
  { name: PRODUCTS.velmora304.name, home: 'வெல்மோரா 304', lang: 'ta' },
  { name: PRODUCTS.kestani29.name, home: 'কেস্তানি ২৯', lang: 'bn' },
  { name: 'Drevane 56', home: 'ഡ്രെവാനെ 56', lang: 'ml' },
]

/**
 * The entry for Kestani 29 is found by its product name and gets data-own. For the others `||
 * undefined` leaves the attribute out, where false would be written as the text "false". Names
 * also serve as keys and must differ.
 */
export const KestaniHeritage = () => (
  <InfoGroup page="about" heading="Heritage" testId="kestani29-about-heritage">
    <p>
      The game is named after its secret. In Kestani 29 the <i>kestani</i> (<Bn>কেস্তানি</Bn>) is the trump card that one
      player knows and three have to guess. Across Bengal the game goes by its number: <i>Twenty-Nine</i>, or{' '}
      <i>Unotrish</i> (<Bn>ঊনত্রিশ</Bn>).
    </p>
    <Bn as="p" className="v-row k29-about-tagline">
      চারজন খেলোয়াড়, দুই দল, একটি গোপন তুরুপ।
    </Bn>
    <p>
      Kestani 29 belongs to a family of card games from one studio. Beside it stand Velmora 304, the flagship, and
      Drevane 56, a variant in development.
    </p>
    <ul className="k29-about-family">
      {STUDIO_GAMES.map(({ name, home, lang }) => (
        <li key={name} className="v-row" data-own={name === PRODUCTS.kestani29.name || undefined}>
          <b className="v-eyebrow">{name}</b>
          {lang === 'bn' ? <Bn>{home}</Bn> : <span lang={lang}>{home}</span>}
        </li>
      ))}
    </ul>
  </InfoGroup>
)
