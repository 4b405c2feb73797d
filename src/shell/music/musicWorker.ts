// Composes music in a worker, because synthesising a track would block the page.
import { renderTrack } from './renderTrack'
import type { MusicTrack } from './tracks'

self.onmessage = ({ data }: MessageEvent<MusicTrack>) => {
  const loop = renderTrack(data)
  self.postMessage(loop, { transfer: [loop.left.buffer, loop.right.buffer] })
}
