import type { VoiceSeat } from './voiceSettings'

const FFT_SIZE = 256

type Meter = { analyser: AnalyserNode; bins: Uint8Array<ArrayBuffer>; shown: string }

/**
 * Measures how loud each seat is, from 0 to 1, on every frame that the browser draws. Browsers allow it only from some
 * point on: voices that are there already are measured from then.
 */
export function createVoiceMeters(onLevel: (seat: VoiceSeat, level: string) => void) {
  const streams = new Map<VoiceSeat, MediaStream>()
  const meters = new Map<VoiceSeat, Meter>()
  let context: AudioContext | null = null
  let frame = 0

  function attach(seat: VoiceSeat, stream: MediaStream): void {
    if (!context) return
    const analyser = new AnalyserNode(context, { fftSize: FFT_SIZE, smoothingTimeConstant: 0.6 })
    // Nothing is measured that leads nowhere, and nothing may be heard twice.
    const silence = new GainNode(context, { gain: 0 })
    context.createMediaStreamSource(stream).connect(analyser).connect(silence).connect(context.destination)
    meters.set(seat, { analyser, bins: new Uint8Array(analyser.frequencyBinCount), shown: '' })
  }

  function measure(): void {
    for (const [seat, meter] of meters) {
      meter.analyser.getByteFrequencyData(meter.bins)
      const level = (meter.bins.reduce((sum, bin) => sum + bin, 0) / meter.bins.length / 255).toFixed(3)
      if (level !== meter.shown) onLevel(seat, level)
      meter.shown = level
    }
    frame = requestAnimationFrame(measure)
  }

  function forget(seat: VoiceSeat): void {
    streams.delete(seat)
    const meter = meters.get(seat)
    if (!meter) return
    meter.analyser.disconnect()
    meters.delete(seat)
    onLevel(seat, '0.000')
  }

  return {
    watch(seat: VoiceSeat, stream: MediaStream): void {
      forget(seat)
      streams.set(seat, stream)
      attach(seat, stream)
    },
    forget,
    start(): void {
      if (context) return
      context = new AudioContext()
      for (const [seat, stream] of streams) attach(seat, stream)
      measure()
    },
    /** Starts measuring where the browser waits for the player to touch the page. */
    wake(): void {
      if (context && context.state !== 'running') void context.resume().catch(() => {})
    },
    stop(): void {
      cancelAnimationFrame(frame)
      for (const seat of [...streams.keys()]) forget(seat)
      void context?.close()
      context = null
    },
  }
}
