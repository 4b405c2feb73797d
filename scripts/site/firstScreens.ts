import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import { type HtmlTagDescriptor, type Plugin, type Rolldown, runnerImport } from 'vite'

type Bundle = Rolldown.OutputBundle
type Screens = { renderFirstScreens: () => { landing: string; splash: string } }

const SCREENS = 'src/app/firstScreen/renderFirstScreens.tsx'
const START = '/app/startup/startApp.tsx'
const LANDING = '/site/pages/LandingPage.tsx'

/** Files that a part of the application needs, in the order in which its style sheets count. */
function filesFor(module: string, bundle: Bundle) {
  const scripts = new Set<string>()
  const styles = new Set<string>()
  function add(name: string) {
    const chunk = bundle[name]
    if (chunk?.type !== 'chunk' || scripts.has(name)) return
    scripts.add(name)
    chunk.imports.forEach(add)
    for (const style of chunk.viteMetadata?.importedCss ?? []) styles.add(style)
  }
  for (const [name, chunk] of Object.entries(bundle))
    if (chunk.type === 'chunk' && chunk.moduleIds.some((id) => id.endsWith(module))) add(name)
  return { scripts: [...scripts], styles: [...styles] }
}

/** Every address is answered with the same page, so what only the landing page needs is asked for by a script. */
const linksOnLanding = (links: HtmlTagDescriptor[]) => `
      if (document.documentElement.classList.contains('is-landing'))
        for (const attributes of ${JSON.stringify(links.map(({ attrs }) => attrs))}) {
          const link = document.createElement('link')
          for (const name in attributes) link.setAttribute(name, attributes[name] === true ? '' : attributes[name])
          document.head.append(link)
        }
    `

/** Drawing words needs no style sheets, and the runner cannot read any. */
const withoutStyles: Plugin = {
  name: 'without-styles',
  enforce: 'pre',
  resolveId: (id) => (id.endsWith('.css') ? '\0style' : undefined),
  load: (id) => (id === '\0style' ? '' : undefined),
}

/**
 * A built page asks for the application together with its first script, and brings along what it can show before: the
 * game's name, and the top of the landing page, drawn by the application's own components.
 */
export function firstScreens(): Plugin {
  return {
    name: 'first-screens',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle = {} }) {
        const isNew = (file: string) => !html.includes(file)
        const start = filesFor(START, bundle)
        const landing = filesFor(LANDING, bundle)
        const { module } = await runnerImport<Screens>(join(import.meta.dirname, '../..', SCREENS), {
          configFile: false,
          plugins: [react(), withoutStyles],
        })
        const { landing: landingHtml, splash } = module.renderFirstScreens()
        const link = (rel: string, file: string, attributes = {}): HtmlTagDescriptor => ({
          tag: 'link',
          attrs: { rel, crossorigin: true, href: `/${file}`, ...attributes },
          injectTo: 'head',
        })
        const font = (file: string) => link('preload', file, { as: 'font', type: 'font/woff2' })
        const files = (name: RegExp) => Object.keys(bundle).filter((file) => name.test(file))
        const template = (id: string, children: string): HtmlTagDescriptor => ({
          tag: 'template',
          attrs: { id },
          children,
          injectTo: 'body',
        })
        const forLanding = [
          ...landing.styles
            .filter((file) => isNew(file) && !start.styles.includes(file))
            .map((file) => link('stylesheet', file)),
          ...files(/symbols-.*woff2$/).map(font),
          ...landing.scripts
            .filter((file) => isNew(file) && !start.scripts.includes(file))
            .map((file) => link('modulepreload', file)),
        ]
        return [
          ...start.styles.filter(isNew).map((file) => link('stylesheet', file)),
          ...start.scripts.filter(isNew).map((file) => link('modulepreload', file)),
          ...files(/(inter|cinzel)-latin-wght/).map(font),
          { tag: 'script', children: linksOnLanding(forLanding), injectTo: 'head' },
          template('first-splash', splash),
          template('first-landing', landingHtml),
        ]
      },
    },
  }
}
