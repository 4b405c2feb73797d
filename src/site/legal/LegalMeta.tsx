/*
 * Wraps the given text in a chip and adds nothing else.
 */
import { Chip } from '../../shell/controls/Card'

export const LegalMeta = ({ meta }: { meta: string }) => <Chip>{meta}</Chip>
