import * as v from 'valibot'

const traceEvent = v.object({
  name: v.string(),
  ph: v.string(),
  pid: v.number(),
  tid: v.number(),
  ts: v.optional(v.number(), 0),
  /** Processor time of the thread, in microseconds. */
  tdur: v.optional(v.number(), 0),
  dur: v.optional(v.number(), 0),
  args: v.optional(
    v.object({
      name: v.optional(v.unknown()),
      /** Only for dropped frames: whether a part of the frame was updated in time. */
      hasPartialUpdate: v.optional(v.boolean()),
    }),
    {},
  ),
})

type TraceEvent = v.InferOutput<typeof traceEvent>

type WorkPart = 'script' | 'style' | 'layout' | 'paint' | 'other'

export interface FrameWork {
  readonly atMs: number
  /** The last action of the player before this frame. */
  readonly lastAction: string
  readonly totalMs: number
  readonly parts: Readonly<Record<WorkPart, number>>
}

export interface TableTrace {
  readonly durationMs: number
  readonly parts: Readonly<Record<WorkPart, number>>
  readonly rasterMs: number
  readonly frames: readonly FrameWork[]
  /**
   * Durations of all tasks of the main thread, longest first. A tap has to wait until the current task has finished.
   */
  readonly taskDurationsMs: readonly number[]
  /** How long each frame was visible. Times in which nothing moved are left out. */
  readonly frameDurationsMs: readonly number[]
}

const WORK_PART_OF_EVENT = new Map<string, WorkPart>([
  ['FunctionCall', 'script'],
  ['EvaluateScript', 'script'],
  ['v8.compile', 'script'],
  ['TimerFire', 'script'],
  ['FireAnimationFrame', 'script'],
  ['EventDispatch', 'script'],
  ['RunMicrotasks', 'script'],
  ['MinorGC', 'script'],
  ['MajorGC', 'script'],
  ['UpdateLayoutTree', 'style'],
  ['Layout', 'layout'],
  ['HitTest', 'layout'],
  ['PrePaint', 'paint'],
  ['Paint', 'paint'],
  ['Layerize', 'paint'],
  ['Commit', 'paint'],
  ['UpdateLayer', 'paint'],
  ['Decode Image', 'paint'],
])

/** A frame includes the work that was done up to this many microseconds before it. */
const FRAME_LOOKBACK_US = 17_000

/** If no frame was dropped, a longer gap between two frames means that nothing was moving. */
const MIN_IDLE_GAP_MS = 34

const noWork = (): Record<WorkPart, number> => ({ script: 0, style: 0, layout: 0, paint: 0, other: 0 })

/** Returns the processor time of the page's main thread, by frame and by type of work. */
export function readTrace(json: string): TableTrace {
  const { traceEvents } = v.parse(v.object({ traceEvents: v.array(v.unknown()) }), JSON.parse(json))
  const events = traceEvents.flatMap((event) => {
    const parsedEvent = v.safeParse(traceEvent, event)
    return parsedEvent.success ? [parsedEvent.output] : []
  })
  const page = mainThread(events)
  const pageTasks = events.filter(({ pid, tid, ph }) => pid === page.pid && tid === page.tid && ph === 'X')
  const raster = events.filter(({ pid, name }) => pid === page.pid && name === 'RasterTask')
  const cardMarks = events.filter(({ name, ph }) => (ph === 'I' || ph === 'R') && name.startsWith('own card'))
  const tasks = pageTasks.filter(({ name }) => name === 'RunTask').sort((a, b) => a.ts - b.ts)
  const workEvents = pageTasks
    .filter(({ name }) => WORK_PART_OF_EVENT.has(name))
    .sort((a, b) => a.ts - b.ts || b.dur - a.dur)

  const start = tasks[0]?.ts ?? 0
  const total = noWork()
  const frames: FrameWork[] = []
  let tasksSinceFrame: { ts: number; parts: Record<WorkPart, number> }[] = []
  let next = 0
  for (const task of tasks) {
    const end = task.ts + task.dur
    const nestedEvents: TraceEvent[] = []
    while (next < workEvents.length && workEvents[next].ts < end) nestedEvents.push(workEvents[next++])
    const parts = splitByWorkPart(task, nestedEvents)
    for (const part of Object.keys(total) as WorkPart[]) total[part] += parts[part]
    tasksSinceFrame = tasksSinceFrame.filter(({ ts }) => ts > task.ts - FRAME_LOOKBACK_US)
    tasksSinceFrame.push({ ts: task.ts, parts })
    if (!nestedEvents.some(({ name }) => name === 'Commit' || name === 'PrePaint')) continue
    const work = noWork()
    for (const { parts: waitingParts } of tasksSinceFrame) {
      for (const part of Object.keys(work) as WorkPart[]) work[part] += waitingParts[part]
    }
    tasksSinceFrame = []
    const lastAction = cardMarks.findLast(({ ts }) => ts <= task.ts)?.name ?? 'the deal'
    const totalMs = Object.values(work).reduce((sum, duration) => sum + duration, 0)
    frames.push({ atMs: (task.ts - start) / 1000, lastAction, totalMs, parts: work })
  }
  const lastTask = tasks.at(-1)
  return {
    durationMs: lastTask ? (lastTask.ts + lastTask.dur - start) / 1000 : 0,
    parts: total,
    rasterMs: raster.reduce((sum, { tdur }) => sum + tdur / 1000, 0),
    frames,
    taskDurationsMs: tasks.map(({ tdur }) => tdur / 1000).sort((a, b) => b - a),
    frameDurationsMs: frameDurations(events.filter(({ pid }) => pid === page.pid)),
  }
}

/**
 * Returns how long each frame was visible. Long gaps without a dropped frame are excluded, because nothing on the page
 * moved.
 */
function frameDurations(events: readonly TraceEvent[]): number[] {
  const durations: number[] = []
  let lastFrameTs = Number.NEGATIVE_INFINITY
  let hasDroppedFrame = false
  for (const { name, ts, args } of events.toSorted((a, b) => a.ts - b.ts)) {
    if (name === 'DroppedFrame' && args.hasPartialUpdate === false) hasDroppedFrame = true
    if (name !== 'DrawFrame') continue
    const duration = (ts - lastFrameTs) / 1000
    if (hasDroppedFrame || duration < MIN_IDLE_GAP_MS) durations.push(duration)
    lastFrameTs = ts
    hasDroppedFrame = false
  }
  return durations.filter(Number.isFinite)
}

/** Returns the main thread of the page, which is the busiest of all renderer threads. */
function mainThread(events: readonly TraceEvent[]): { pid: number; tid: number } {
  const busy = events
    .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
    .map(({ pid, tid }) => ({
      pid,
      tid,
      work: events.reduce((sum, event) => (event.pid === pid && event.tid === tid ? sum + event.tdur : sum), 0),
    }))
    .sort((a, b) => b.work - a.work)
  if (!busy[0]) throw new Error('The trace shows no page')
  return busy[0]
}

/** Splits the duration of a task by type of work. Nested events count for the innermost type. */
function splitByWorkPart(task: TraceEvent, nestedEvents: readonly TraceEvent[]): Record<WorkPart, number> {
  const parts = noWork()
  parts.other = task.tdur / 1000
  const open: { part: WorkPart; end: number }[] = []
  for (const { name, ts, dur, tdur } of nestedEvents) {
    while (open.length > 0 && (open.at(-1)?.end ?? 0) <= ts) open.pop()
    const part = WORK_PART_OF_EVENT.get(name) ?? 'other'
    parts[part] += tdur / 1000
    parts[open.at(-1)?.part ?? 'other'] -= tdur / 1000
    open.push({ part, end: ts + dur })
  }
  return parts
}
