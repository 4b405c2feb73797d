import { FAINT_FILL, GoldIcon, type GoldIconProps } from './GoldIcon'

export const HomeIcon = (props: GoldIconProps) => (
  <GoldIcon name="Home" ownSize={18} {...props}>
    <path d="M5.2 10.2V20h13.6v-9.8" fill={FAINT_FILL} />
    <path d="M2.8 11.6 12 3.6l9.2 8M9.8 20v-5.6h4.4V20" />
  </GoldIcon>
)

export const BackIcon = (props: GoldIconProps) => (
  <GoldIcon name="Back" ownSize={18} {...props}>
    <path d="M15 4.8 7.8 12l7.2 7.2" strokeWidth={2.2} />
  </GoldIcon>
)
