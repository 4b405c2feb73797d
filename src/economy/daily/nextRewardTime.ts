/**
 * Returns when the next daily rewards are available, such as "7:00 PM", in the device's time zone. They are available
 * from midnight in UTC, which can be on the same evening.
 */
export function nextRewardTime(): string {
  const midnight = new Date()
  midnight.setUTCHours(24, 0, 0, 0)
  return midnight.toLocaleTimeString(undefined, { hour: 'numeric', minute: '2-digit' })
}
