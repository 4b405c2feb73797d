import type { Plugin } from 'vite'

/**
 * The router's package names its components for developers, and the build takes that for a use: forms, scrolling and
 * other parts that no page asks for would come along.
 */
export function leanRouter(): Plugin {
  return {
    name: 'lean-router',
    apply: 'build',
    transform: {
      filter: { id: /react-router[\\/]dist[\\/]production/ },
      handler: (code) =>
        code
          .replaceAll(/^\w+\.displayName = "\w+";$/gm, '')
          .replaceAll(/(?<== )(?=React\d*\.(?:forwardRef|createContext)\()/g, '/* @__PURE__ */ '),
    },
  }
}
