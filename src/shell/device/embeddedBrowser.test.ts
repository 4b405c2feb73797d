// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { isEmbeddedBrowser } from './embeddedBrowser'

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)'
const ANDROID = 'AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/126.0.0.0 Mobile Safari/537.36'

test.each([
  ['Safari', `${IPHONE} Version/17.5 Mobile/15E148 Safari/604.1`, false],
  ['Chrome on an iPhone', `${IPHONE} CriOS/126.0 Mobile/15E148 Safari/604.1`, false],
  ['a messenger on an iPhone', `${IPHONE} Mobile/15E148`, true],
  ['Chrome on Android', `Mozilla/5.0 (Linux; Android 14; Pixel 8) ${ANDROID}`, false],
  ['a messenger on Android', `Mozilla/5.0 (Linux; Android 14; Pixel 8; wv) ${ANDROID} [FB_IAB/FB4A]`, true],
])('%s', (_, userAgent, isEmbedded) => expect(isEmbeddedBrowser(userAgent)).toBe(isEmbedded))
