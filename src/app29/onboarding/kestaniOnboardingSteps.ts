export const KESTANI_ONBOARDING_STEPS = ['welcome', 'deal', 'trump', 'bid', 'complete'] as const
export type KestaniOnboardingStepId = (typeof KESTANI_ONBOARDING_STEPS)[number]

type StepCopy = { readonly title: string; readonly titleBn: string; readonly body: string }

export const KESTANI_ONBOARDING_COPY: Readonly<Record<KestaniOnboardingStepId, StepCopy>> = {
  welcome: {
    title: 'Hide your trump. Hold your nerve.',
    titleBn: 'কেস্তানি ২৯',
    body: 'Four players in two partnerships, one hidden trump, and a race to twenty-nine over a hand of eight tricks.',
  },
  deal: {
    title: 'Step 1 — A hand of eight',
    titleBn: '৮ কার্ডের হাত',
    body: 'Eight cards come to each player in two lots of four, and you see only your own. The deck has 32 cards, the 7s to the Aces of four suits. Jacks, 9s, Aces and 10s carry the points.',
  },
  trump: {
    title: 'Step 2 — The hidden Kestani',
    titleBn: 'গোপন কেস্তানি',
    body: 'The high bidder picks one of their first four cards: its suit is trump, and the card is their Kestani. It stays hidden until a player who cannot follow the led suit plays a trump.',
  },
  bid: {
    title: 'Step 3 — Bid sixteen to twenty-eight',
    titleBn: '১৬ থেকে ২৮ বলো',
    body: 'Bid 16 to 19 on your first four cards; with all eight the bid can rise to 21 and up to 28. The bidding partnership must capture that many points in eight tricks. The last trick brings one more: twenty-nine in all.',
  },
  complete: {
    title: 'Ready to play',
    titleBn: 'খেলতে প্রস্তুত',
    body: 'Your seat at the Kestani court is ready. Enter the lobby, pick a tier and take your first hand.',
  },
}
