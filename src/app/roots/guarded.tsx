import type { ComponentType } from 'react'
import { CrashGuard } from '../CrashGuard'

/** Wraps each component in its own error boundary, so that an error removes only that component. */
export const guarded = (roots: ComponentType[]) =>
  roots.map((Root, place) => (
    <CrashGuard key={place}>
      <Root />
    </CrashGuard>
  ))
