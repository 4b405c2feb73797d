/*
 * Runs raw backend rows through the real fetch and the tile builder, with a fake client in place
 * of the backend. Each case gives a row, the index of a tile and its expected text, so parsing,
 * rounding and warnings are tested together.
 */
import { expect, test } from 'vitest'
import { fetchPushDeliveryFunnel, pushDeliveryTiles } from './pushDelivery'

/**
 * Puts a tile into one string, with "! " in front for a warning. If the fetch fails, the reason is
 * returned instead.
 */
async function tiles(...rows: object[]) {
  const result = await fetchPushDeliveryFunnel({ rpc: async () => ({ data: rows, error: null }) })
  return result.ok
    ? pushDeliveryTiles(result.value).map(({ value, sub, isWarning }) => `${isWarning ? '! ' : ''}${value}; ${sub}`)
    : result.reason
}
const day = (counts: object) => ({ window_label: '24h', ...counts })
const week = (counts: object) => ({ window_label: '7d', ...counts })

/** The page formats numbers in the device's locale. */
const THOUSAND = (1000).toLocaleString()

// Many cases sit on both sides of a limit: 11 failures for 100 sent give a warning and 10 don't,
// and 51 of 1000 deliveries do while 50 don't.
test.each([
  [day({ enqueued: 111, sent: 100, failed: 11 }), 1, '! 100; 11 failed'],
  [day({ enqueued: 110, sent: 100, failed: 10 }), 1, '100; 10 failed'],
  [day({ enqueued: 5, sent: 5, failed: 0 }), 1, '5; All drained cleanly'],
  [day({}), 1, '0; Nothing was queued'],
  [day({}), 2, '—; 0 opens of 0 sent'],
  [day({ enqueued: 7, sent: 5 }), 1, '5; 2 still queued'],
  [day({ enqueued: 9, failed: 9 }), 1, '! 0; 9 failed'],
  [day({ enqueued: '12.9', sent: '-3' }), 0, '12; Rows created in notification_outbox'],
  [day({ sent: 9, open_rate: 0 }), 2, '0.0%; 0 opens of 9 sent'],
  [day({ sent: 10, open_rate: 4.99 }), 2, '! 5.0%; 0 opens of 10 sent'],
  [day({ sent: 20, opened: 1, open_rate: '150' }), 2, '100%; 1 opens of 20 sent'],
  [week({ sent: 949, failed: 51 }), 3, `! 5.1%; 51 failed of ${THOUSAND} deliveries`],
  [week({ sent: 950, failed: 50 }), 3, `5.0%; 50 failed of ${THOUSAND} deliveries`],
  [week({ sent: 1, failed: 3 }), 3, '! 75%; 3 failed of 4 deliveries'],
  [week({ sent: 0, failed: 500 }), 3, '! 100%; 500 failed of 500 deliveries'],
  [{ window_label: '30d', sent: 4, failed: 4 }, 3, '0.0%; 0 failed of 0 deliveries'],
])('%j', async (row, tile, text) => {
  expect((await tiles(row))[tile]).toBe(text)
})
