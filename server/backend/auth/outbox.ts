import type { HttpResponse } from '../http/httpTypes'
import { json } from '../http/httpTypes'
import { escapeHtml } from './consentPage'

export type Message = { to: string; subject: string; text: string; link?: string; code?: string; sentAt: string }

/** Stores e-mails and text messages instead of sending them. */
export function createOutbox(now: () => number) {
  const messages: Message[] = []
  return {
    send(message: Omit<Message, 'sentAt'>) {
      messages.unshift({ ...message, sentAt: new Date(now()).toISOString() })
      messages.length = Math.min(messages.length, 100)
      console.log(`Message to ${message.to}: ${message.subject}. ${message.link ?? message.code ?? ''}`)
    },
    show(wantsPage: boolean): HttpResponse {
      if (!wantsPage) return json(200, messages)
      const items = messages.map(
        ({ to, subject, text, link, sentAt }) => `<li><b>${escapeHtml(subject)}</b> to ${escapeHtml(to)}, ${sentAt}<br>
          ${link ? `<a href="${escapeHtml(link)}">${escapeHtml(text)}</a>` : escapeHtml(text)}</li>`,
      )
      return {
        status: 200,
        headers: { 'content-type': 'text/html; charset=utf-8' },
        body: `<!doctype html><title>Outbox</title><style>body{font:16px/1.6 system-ui;margin:2rem auto;max-width:44rem}</style>
          <h1>Outbox</h1><p>E-mails and text messages of this machine, newest first.</p>
          <ul>${items.join('') || '<li>Nothing yet.</li>'}</ul>`,
      }
    },
  }
}

export type Outbox = ReturnType<typeof createOutbox>
