// Composes off the page's thread: a turn of music takes a moment to play through.
import { renderTrack } from './renderTrack'
import type { MusicTrack } from './tracks'

self.onmessage = ({ data }: MessageEvent<MusicTrack>) => {
  const loop = renderTrack(data)
  self.postMessage(loop, { transfer: [loop.left.buffer, loop.right.buffer] })
}
