/*
 * Draws a small preview for a cosmetic item by picking a drawing function for its category and
 * passing it the item's id. Table skins and card backs use components shared with other code,
 * while avatars and frames are drawn here, with a silhouette standing for the person.
 */
import type { CSSProperties, ReactNode } from 'react'
import { ClosedCard } from '../../cardart/ClosedCard'
import { avatarPicture, profileFrame } from '../catalogues/avatarsAndFrames'
import type { CosmeticCategory } from '../catalogues/cosmetics'
import { skinFelt } from '../catalogues/tableSkins'
import { FeltPicture } from './FeltPicture'
import './cosmeticPictures.css'

/**
 * The Record type forces an entry for each category. The entries are called as plain functions,
 * not rendered as components, so they should not use hooks.
 */
const PICTURES: Readonly<Record<CosmeticCategory, (id: string) => ReactNode>> = {
  table_skin: (id) => <FeltPicture felt={skinFelt(id)} />,
  card_back: (id) => (
    <span className="cosmetic-back">
      <ClosedCard cardBackId={id} width={120} />
    </span>
  ),
  avatar: (id) => {
    const picture = avatarPicture(id)
    return <span className="cosmetic-avatar">{picture ? <img src={picture} alt="" /> : <PersonSilhouette />}</span>
  },
  profile_frame: (id) => {
    // An id without a frame gets muted colours and a fully transparent glow, as the last two
    // digits of #00000000 are the alpha value.
    const { light, dark, glow } = profileFrame(id) ?? { light: '#d8c9a0', dark: '#5c5238', glow: '#00000000' }
    const colours: CSSProperties & Record<`--frame-${string}`, string> = {
      '--frame-light': light,
      '--frame-dark': dark,
      '--frame-glow': glow,
    }
    return (
      <span className="cosmetic-frame" style={colours}>
        <PersonSilhouette />
      </span>
    )
  },
}

/** Preview of an item as it looks in use. The height is `--cosmetic-height`. */
export const CosmeticPicture = ({ id, category }: { id: string; category: CosmeticCategory }) => (
  <span className="cosmetic-picture" aria-hidden="true">
    {PICTURES[category](id)}
  </span>
)

/** Silhouette of a person, for previews of profile frames and of avatars without an image. */
const PersonSilhouette = () => (
  <svg viewBox="0 0 40 40">
    <circle cx="20" cy="15.5" r="7" />
    <path d="M5.5 38c.8-8.6 6-13 14.5-13s13.7 4.4 14.5 13Z" />
  </svg>
)
