import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import { type HtmlTagDescriptor, type Plugin, type Rolldown, runnerImport } from 'vite'
import { demandFound } from './namedFiles.ts'

type Bundle = Rolldown.OutputBundle
type Screens = { renderFirstScreens: () => { landing: string; lobby: string; splash: string } }

const HERE = 'scripts/site/firstScreens.ts'
const SCREENS = 'src/app/firstScreen/renderFirstScreens.tsx'
const FIRST_SCRIPT = '<script type="module"'
const START = '/app/startup/startApp.tsx'
const LANDING = '/site/pages/LandingPage.tsx'
const LOBBY = '/lobby/pages/LobbyPage.tsx'
const TABLE = '/table/pages/GamePage.tsx'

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
  demandFound(scripts.size, module, HERE)
  return { scripts: [...scripts], styles: [...styles] }
}

const link = (rel: string, file: string, attributes = {}): HtmlTagDescriptor => ({
  tag: 'link',
  attrs: { rel, crossorigin: true, href: `/${file}`, ...attributes },
  injectTo: 'head',
})

const template = (id: string, children: string): HtmlTagDescriptor => ({
  tag: 'template',
  attrs: { id },
  children,
  injectTo: 'body',
})

function fontFiles(name: string, bundle: Bundle) {
  const found = Object.keys(bundle).filter((file) => file.includes(name) && file.endsWith('.woff2'))
  demandFound(found.length, `the font ${name}`, HERE)
  return found.map((file) => link('preload', file, { as: 'font', type: 'font/woff2' }))
}

/** The pictures that a drawn page asks for. */
function picturesIn(page: string): HtmlTagDescriptor[] {
  const found = Array.from(page.matchAll(/background-image:url\(([^)]+)\)/g), ([, href]) => href)
  demandFound(found.length, 'the pictures of the lobby', HERE)
  return found.map((href) => ({ tag: 'link', attrs: { rel: 'preload', as: 'image', href } }))
}

type Links = { where: string; links: HtmlTagDescriptor[] }

/**
 * Every address is answered with the same page, so what only some of them need is asked for by a script. It stands
 * before all style sheets, for which the browser would let it wait; its own count after them. Asking is work, too: for
 * all else, each as a piece of its own.
 */
const askAhead = (pages: Links[]) => `<script>
      const ask = (attributes) => {
        const link = document.createElement('link')
        for (const name in attributes) link.setAttribute(name, attributes[name] === true ? '' : attributes[name])
        document.head.append(link)
      }
      for (const [where, links] of ${JSON.stringify(pages.map(({ where, links }) => [where, links.map(({ attrs }) => attrs)]))})
        if (new RegExp(where).test(location.pathname + location.search))
          for (const attributes of links)
            attributes.as === 'style' ? ask(attributes) : setTimeout(ask, 0, attributes)
    </script>
    `

const USE_STYLES = `
      for (const link of document.querySelectorAll('link[as="style"]')) {
        link.rel = 'stylesheet'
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
 * game's name, the top of the landing page and the lobby, drawn by the application's own components.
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
        const { module } = await runnerImport<Screens>(join(import.meta.dirname, '../..', SCREENS), {
          configFile: false,
          plugins: [react(), withoutStyles],
        })
        const { landing, lobby, splash } = module.renderFirstScreens()
        const fonts = (...names: string[]) => names.flatMap((name) => fontFiles(name, bundle))
        demandFound(html.includes(FIRST_SCRIPT), FIRST_SCRIPT, HERE)
        const linksFor = (where: string, page: string, others: HtmlTagDescriptor[]): Links => {
          const { styles, scripts } = filesFor(page, bundle)
          const isOwn = (file: string) => isNew(file) && ![...start.styles, ...start.scripts].includes(file)
          return {
            where,
            links: [
              ...styles.filter(isOwn).map((file) => link('preload', file, { as: 'style' })),
              ...others,
              ...scripts.filter(isOwn).map((file) => link('modulepreload', file)),
            ],
          }
        }
        const ahead = askAhead([
          linksFor('^/(kestani29/?)?(\\?|$)', LANDING, fonts('more-', 'symbols-')),
          linksFor('^/lobby(\\?|$)', LOBBY, [...fonts('more-'), ...picturesIn(lobby)]),
          linksFor('^/game(\\?(?!.*room=)|$)', TABLE, []),
        ])
        const tags: HtmlTagDescriptor[] = [
          ...start.styles.filter(isNew).map((file) => link('stylesheet', file)),
          ...start.scripts.filter(isNew).map((file) => link('modulepreload', file)),
          ...fonts('cinzel-latin-wght', 'inter-latin-wght'),
          { tag: 'script', children: USE_STYLES, injectTo: 'head' },
          template('first-splash', splash),
          template('first-landing', landing),
          template('first-lobby', lobby),
        ]
        return { html: html.replace(FIRST_SCRIPT, (found) => ahead + found), tags }
      },
    },
  }
}
