/*
 * Renders the no-gambling policy in the legal page, with the product name and the origin text
 * supplied here.
 */
import { LegalPage } from '../legal/LegalPage'
import { paragraph } from '../legal/legalText'
import { noGamblingPolicy } from '../legal/noGamblingPolicy'

/**
 * Built once at module load, so each render passes the same array.
 */
const ORIGIN_TEXT = [
  paragraph(
    'This game has its place in South Asian families and among friends. We want it to stay fun, social and safe, above all for the young players who are learning it.',
  ),
]

export const NoGamblingPolicyPage = () => (
  <LegalPage policy={noGamblingPolicy({ name: 'Velmora 304', originParagraphs: ORIGIN_TEXT })} />
)
