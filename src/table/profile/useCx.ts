import { useMemo } from 'react'
import { classNamesFor, type JoinClassNames } from '../../shell/styles/classNamesFor'
import { useRuleProfile } from './useRuleProfile'

/**
 * Returns a function that joins class names and adds a copy of each with the game's own prefix. Usage: `const cx =
 * useCx()`, then `className={cx('pt-seat', isActive && 'pt-seat--active')}`.
 */
export function useCx(): JoinClassNames {
  const { classPrefix } = useRuleProfile()
  return useMemo(() => classNamesFor(classPrefix), [classPrefix])
}
