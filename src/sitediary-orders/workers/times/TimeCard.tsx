import type { ComponentProps, ReactNode } from 'react'
import { TimeFields } from './TimeFields'
import { hasProblems, type TimeProblems } from '../../models/timeProblems'
import { WorkItemRows } from './WorkItemRows'

interface TimeCardProps {
  /** Whose time it is. */
  label: string
  header: ReactNode
  times: Omit<ComponentProps<typeof TimeFields>, 'breakError'>
  /** Absent where activities stand in their place. */
  workItems?: Omit<ComponentProps<typeof WorkItemRows>, 'time' | 'error'>
  problems: TimeProblems
  isSelected?: boolean
  footer: ReactNode
  children?: ReactNode
}

/** The time of one worker, or of several who get the same. */
export function TimeCard(props: TimeCardProps) {
  const { label, header, times, workItems, problems, isSelected = false, footer, children } = props
  const state = `${hasProblems(problems) ? 'wrong' : ''} ${isSelected ? 'selected' : ''}`
  return (
    <section className={`time-card ${state}`} aria-label={label}>
      <header>{header}</header>
      <TimeFields {...times} breakError={problems.break} />
      {workItems && <WorkItemRows {...workItems} time={times.time} error={problems.workItems} />}
      {children}
      <footer>{footer}</footer>
    </section>
  )
}
