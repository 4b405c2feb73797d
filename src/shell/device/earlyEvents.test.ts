// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { hearFromStart, keepEarlyEvents } from './earlyEvents'

test('whoever comes late hears each early event once, and later ones as they come', () => {
  keepEarlyEvents()
  const tell = (text: string) =>
    window.dispatchEvent(new CustomEvent('velmora304-tier-promoted', { detail: text, cancelable: true }))
  tell('early')
  const heard: unknown[] = []
  const stop = hearFromStart('velmora304-tier-promoted', (event) =>
    heard.push(event instanceof CustomEvent && event.detail),
  )
  tell('later')
  stop()
  tell('unheard')
  hearFromStart('velmora304-tier-promoted', () => heard.push('again'))()
  expect(heard).toEqual(['early', 'later'])
})
