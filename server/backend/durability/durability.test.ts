/*
 * Checks that a sudden kill loses no write that was reported as done. Child processes write
 * numbered payments into one data folder and report each number after the database has confirmed
 * it. The test kills each child after a different number of reports, then opens the folder itself
 * and compares the stored payments with the reports.
 */
import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { expect, it, onTestFinished } from 'vitest'
import { openDatabase } from '../openDatabase'

it('keeps every confirmed write if the process is killed during the next one', async () => {
  const dataDir = await mkdtemp(join(tmpdir(), 'killed-'))
  const writer = fileURLToPath(new URL('writeForever.ts', import.meta.url))
  const confirmedWrites = new Map<string, number>()
  // The children run one after another on the same folder, so the second and third also have to
  // open a database whose last process was killed.
  for (const [session, enough] of Object.entries({ first: 40, second: 333, third: 580 })) {
    const child = spawn(process.execPath, [...process.execArgv, '--import', 'tsx', writer, dataDir, session], {
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    onTestFinished(() => void child.kill('SIGKILL'))
    let output = ''
    child.stdout.on('data', (chunk) => {
      output += chunk
      // Splitting gives one part more than there are line breaks, so with `enough` at 40 the kill
      // comes once 40 lines are complete.
      if (output.split('\n').length > enough) child.kill('SIGKILL')
    })
    // `close` comes after the output has ended, unlike `exit`, so reports still in the pipe are
    // counted.
    await new Promise((resolve) => child.on('close', resolve))
    confirmedWrites.set(session, output.split('\n').length - 1)
  }

  const database = await openDatabase({ dataDir })
  for (const [session, count] of confirmedWrites) {
    const [paid, newest, ledger, balance] = await database.queryFirstRow(
      { role: 'owner' },
      `select count(*) filter (where reason_code = 'TEST_ONLY'),
        max(ref::integer) filter (where reason_code = 'TEST_ONLY'), sum(delta),
        (select coins from public.wallets where user_id = u.id)
      from auth.users u join public.wallet_ledger l on l.user_id = u.id and l.currency = 'coins'
      where u.email = $1 group by u.id`,
      [`${session}@example.com`],
    )
    expect(count).toBeGreaterThanOrEqual(40)
    // The newest stored write may be ahead of the reports, because the kill can hit between the
    // commit and the report.
    expect(Number(newest)).toBeGreaterThanOrEqual(count)
    // The numbers start at 1 and rise by 1, so a count equal to the highest number means that
    // there is no gap.
    expect(paid).toBe(newest)
    // The wallet and its ledger must agree, so a payment cannot be half stored.
    expect(balance).toBe(ledger)
  }
  await database.close()
  await rm(dataDir, { recursive: true })
})
