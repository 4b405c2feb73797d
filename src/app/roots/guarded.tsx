import type { ComponentType } from 'react'
import { CrashGuard } from '../CrashGuard'

/** One that breaks goes away alone; the page stays. */
export const guarded = (roots: ComponentType[]) =>
  roots.map((Root, place) => (
    <CrashGuard key={place}>
      <Root />
    </CrashGuard>
  ))
