import { type HttpResponse, json } from '../http/httpTypes'

export type Message = { to: string; subject: string; text: string; link?: string; code?: string; sentAt: string }

/** Prints e-mails and text messages in the terminal instead of sending them, and keeps the newest for tests. */
export function createOutbox(now: () => number) {
  const messages: Message[] = []
  return {
    send(message: Omit<Message, 'sentAt'>) {
      messages.unshift({ ...message, sentAt: new Date(now()).toISOString() })
      messages.length = Math.min(messages.length, 100)
      console.log(`Message to ${message.to}: ${message.subject}. ${message.link ?? message.code ?? ''}`)
    },
    list: (): HttpResponse => json(200, messages),
  }
}

export type Outbox = ReturnType<typeof createOutbox>
