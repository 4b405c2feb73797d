/**
 * Removes the link from a text, for apps that add it below the text themselves. The text may omit the URL's last slash.
 */
export function withoutLink(text: string, url: string): string {
  const link = [url, url.replace(/\/$/, '')].find((form) => form !== '' && text.includes(form))
  return link ? text.replace(link, '').trim() : text
}
