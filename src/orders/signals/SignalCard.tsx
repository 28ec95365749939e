/*
 * Draws a signal as a list item with a coloured icon, a title and optional lines below, and a
 * skeleton of the same shape for the time of loading. Both are stateless and share their class
 * names, so a change to the stylesheet affects the two alike.
 */
import { IonIcon, IonItem, IonSkeletonText } from '@ionic/react'
import './SignalCard.css'

interface SignalCardProps {
  icon: string
  color: string
  title: string
  /**
   * Each line is also its own React key, so the lines of one card must differ from each other.
   */
  lines?: readonly string[]
}

/** One thing that speaks for or against an allocation. */
export const SignalCard = ({ icon, color, title, lines = [] }: SignalCardProps) => (
  <IonItem lines="none" className="signal-card card-list-item-border">
    <IonIcon slot="start" icon={icon} color={color} />
    <div className="signal-card-texts">
      <div className="headline-4">{title}</div>
      {lines.map((line) => (
        <div key={line} className="body-3">
          {line}
        </div>
      ))}
    </div>
  </IonItem>
)

/**
 * The circle stands where the icon will be, and the two bars stand for the title and one line.
 */
export const SignalCardSkeleton = () => (
  <IonItem lines="none" className="signal-card card-list-item-border" aria-busy="true">
    <IonSkeletonText slot="start" animated style={{ width: 32, height: 32, borderRadius: '50%' }} />
    <div className="signal-card-texts">
      <IonSkeletonText animated style={{ width: '70%' }} />
      <IonSkeletonText animated style={{ width: '45%' }} />
    </div>
  </IonItem>
)
