import type { ComponentProps } from 'react'
import '../styles/bannerPlate.css'

type BannerProps = ComponentProps<'h2'> & { level?: 2 | 3 | 4 }

/** A heading on a golden plate with pointed ends. */
export function Banner({ level = 2, className, ...rest }: BannerProps) {
  const Heading = `h${level}` as const
  return <Heading {...rest} className={className ? `banner-plate ${className}` : 'banner-plate'} />
}
