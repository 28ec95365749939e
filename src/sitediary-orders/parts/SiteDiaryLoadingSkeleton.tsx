import { SkeletonText } from '#/components/classic/SkeletonText'
import './parts.css'

/** Where a list of diaries, or a diary, is still to come. */
export const SiteDiaryLoadingSkeleton = () => (
  <div className="site-diary-skeleton">
    <SkeletonText width="short" />
    <SkeletonText height="xlarge" />
    <SkeletonText height="xlarge" width="short" />
    <SkeletonText />
  </div>
)
