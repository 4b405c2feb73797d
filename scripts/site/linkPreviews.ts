import type { Plugin } from 'vite'
import { DEFAULT_PREVIEW, LINK_PREVIEWS, type LinkPreview } from '../../src/app/linkPreviews.ts'
import { assertFound } from './assertFound.ts'
import type { Settings } from './siteFiles.ts'
import { siteOrigin } from './siteOrigin.ts'

const THIS_FILE = 'scripts/site/linkPreviews.ts'
const PLACEHOLDER = '<!-- link preview -->'

const escapeHtml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;')

/**
 * Returns the HTML tags of a preview. Messengers need the complete URL of the picture. There is no "og:url": Facebook
 * would share that URL instead of the link, which may contain a table's code.
 */
function previewTags({ title, description, picture }: LinkPreview, origin: string): string {
  const properties = {
    title,
    description,
    type: 'website',
    image: `${origin}/share/${picture}.jpg`,
    'image:width': '1200',
    'image:height': '630',
  }
  return [
    `<title>${escapeHtml(title)}</title>`,
    `<meta name="description" content="${escapeHtml(description)}" />`,
    ...Object.entries(properties).map(([name, text]) => `<meta property="og:${name}" content="${escapeHtml(text)}" />`),
    '<meta name="twitter:card" content="summary_large_image" />',
  ].join('\n    ')
}

const GAME_PATH = /^\/(kestani29|zoze)\b/

/** Lets browsers install the game of a page under its own name and icon, instead of Velmora 304. */
function withAppOf(path: string, html: string): string {
  const game = GAME_PATH.exec(path)?.[1]
  if (!game) return html
  return html.replaceAll('"/icons/', `"/icons/${game}/`).replace('"/manifest.', `"/manifest-${game}.`)
}

/** Returns the file that static hosting sends for a path: `/rules` is in `rules.html`, `/invite/` in its folder. */
const fileOf = (path: string) => `${path.slice(1).replace(/\/$/, '/index')}.html`

/**
 * Adds the title, description and picture to the HTML page, and writes a copy of the page for each path with a preview
 * of its own. Messengers read only the HTML file and run no scripts. The copies for the pages of the other games also
 * contain the icons of these games.
 */
export function linkPreviews(settings: Settings): Plugin {
  const origin = siteOrigin(settings)
  const defaultTags = previewTags(DEFAULT_PREVIEW, origin)
  return {
    name: 'link-previews',
    transformIndexHtml: {
      order: 'pre',
      // Only the development server knows the URL.
      handler: (html, { originalUrl = '/' }) =>
        withAppOf(
          originalUrl,
          html.replace(PLACEHOLDER, () => defaultTags),
        ),
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const page = bundle['index.html']
        const html = page?.type === 'asset' ? String(page.source) : ''
        assertFound(html.includes(defaultTags), PLACEHOLDER, THIS_FILE)
        for (const preview of LINK_PREVIEWS)
          this.emitFile({
            type: 'asset',
            fileName: fileOf(preview.path),
            source: withAppOf(
              preview.path,
              html.replace(defaultTags, () => previewTags(preview, origin)),
            ),
          })
      },
    },
  }
}
