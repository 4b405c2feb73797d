import type { VoiceSeat } from './voiceSettings'

const FFT_SIZE = 256

type Meter = { analyser: AnalyserNode; bins: Uint8Array<ArrayBuffer>; shown: string }

/**
 * Measures the volume of each seat, from 0 to 1, in every animation frame. Browsers allow this only after a tap, so
 * streams that were added earlier are measured from then on.
 */
export function createVoiceMeters(onLevel: (seat: VoiceSeat, level: string) => void) {
  const streams = new Map<VoiceSeat, MediaStream>()
  const meters = new Map<VoiceSeat, Meter>()
  let context: AudioContext | null = null
  let frame = 0

  function attach(seat: VoiceSeat, stream: MediaStream): void {
    if (!context) return
    const analyser = new AnalyserNode(context, { fftSize: FFT_SIZE, smoothingTimeConstant: 0.6 })
    // An analyser only works if it is connected to an output. The silent gain node prevents the voice from being played
    // twice.
    const silentOutput = new GainNode(context, { gain: 0 })
    context.createMediaStreamSource(stream).connect(analyser).connect(silentOutput).connect(context.destination)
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
    /** Creates or resumes the audio context. Browsers allow this only during a tap. */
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
