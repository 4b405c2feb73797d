/*
 * Shows a QR code for installing the app as a figure with a caption and a hint, each replaceable
 * by the caller.
 */
import { Eyebrow } from '../../../shell/controls/Eyebrow'
import './storeBadge.css'

type GetAppQrProps = { caption?: string; hint?: string; src?: string; testId?: string }

export function GetAppQr({
  caption = 'SCAN TO INSTALL',
  hint = 'Point your phone camera at the code to open the install page.',
  src = '/getapp-qr.png',
  testId = 'get-app-qr',
}: GetAppQrProps) {
  // The caption also names the figure for screen readers. The fixed size of 140 by 140 reserves
  // the space before the lazily loaded image arrives.
  return (
    <figure className="gp-qr" data-testid={testId} aria-label={caption}>
      <Eyebrow>{caption}</Eyebrow>
      <img
        src={src}
        width={140}
        height={140}
        loading="lazy"
        decoding="async"
        alt="QR code — scan to open the Velmora 304 install page"
      />
      <figcaption className="v-note">{hint}</figcaption>
    </figure>
  )
}
