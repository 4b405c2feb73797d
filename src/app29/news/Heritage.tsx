import { Bn } from '../../game29/brand/Bn'
import { NewsCard } from '../../learn/news/NewsCard'
import { NewsMeta } from '../../learn/news/NewsMeta'

/** The history of the card game 29. */
export const Heritage = () => (
  <NewsCard
    testId="kestani29-np-heritage"
    meta={
      <NewsMeta pill="Heritage" accent="emerald">
        <span>
          <Bn>২৯ তাস</Bn> · Bengali partnership classic
        </span>
      </NewsMeta>
    }
    title="Where Kestani 29 comes from"
  >
    <Bn as="p">চার বন্ধু · দুই দল · এক গোপন তুরুপ · ২৯ পয়েন্টের লড়াই।</Bn>
    <p>
      The game carries its sum as its name: 28 points lie in the cards, the last trick adds one, and <i>Twenty-nine</i>{' '}
      is what four players fight for. In Bengali it is simply <Bn>উনত্রিশ</Bn>, <i>unotrish</i>; Hindi says <i>untees</i>
      , Nepali <i>unantis</i>. It belongs to the family of games in which the Jack is the highest card, and is played
      from Kolkata and Dhaka to Sylhet, Assam and Kathmandu, on verandas, in trains and in student halls, wherever four
      people and half a deck come together.
    </p>
    <p>
      At our house it sits beside <b>Velmora 304</b>, the South-Indian flagship of Orvelle Games, whose hidden trump and
      strong Jacks it shares. A third relative, the Pellicor variant, is in development. All of them are partnership
      games of pure skill: what you win by is what your partner understands.
    </p>
  </NewsCard>
)
