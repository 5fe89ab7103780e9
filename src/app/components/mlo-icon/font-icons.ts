import { faAndroid, faApple } from '@fortawesome/free-brands-svg-icons';
import {
  faCalendarCheck,
  faCheckCircle as faCheckCircleRegular,
  faClock,
  faImages,
  faListAlt,
  faThumbsDown,
  faThumbsUp as faThumbsUpRegular,
} from '@fortawesome/free-regular-svg-icons';
import {
  faCalendarDay,
  faCheckCircle,
  faChevronDown,
  faChevronLeft,
  faClipboard,
  faComment,
  faCopy,
  faDatabase,
  faDownload,
  faFileAlt,
  faFolderOpen,
  faList,
  faLock,
  faLockOpen,
  faPaperclip,
  faPaperPlane,
  faPlus,
  faReply,
  faSearch,
  faSyncAlt,
  faTasks,
  faThumbsUp,
  faTimes,
  faTimesCircle,
  faTrash,
  type IconDefinition,
} from '@fortawesome/free-solid-svg-icons';

/** The icons that the app uses. The whole package would be half a megabyte to load, so a new one is added here. */
const used: IconDefinition[] = [
  faAndroid,
  faApple,

  faCalendarCheck,
  faCheckCircleRegular,
  faClock,
  faImages,
  faListAlt,
  faThumbsDown,
  faThumbsUpRegular,

  faCalendarDay,
  faCheckCircle,
  faChevronDown,
  faChevronLeft,
  faClipboard,
  faComment,
  faCopy,
  faDatabase,
  faDownload,
  faFileAlt,
  faFolderOpen,
  faList,
  faLock,
  faLockOpen,
  faPaperclip,
  faPaperPlane,
  faPlus,
  faReply,
  faSearch,
  faSyncAlt,
  faTasks,
  faThumbsUp,
  faTimes,
  faTimesCircle,
  faTrash,
];

/** Most icons answer to older names too: "file-alt" is now "file-lines". */
const byName = new Map(
  used.flatMap(icon => [icon.iconName, ...icon.icon[2]].map(name => [`${icon.prefix} ${name}`, icon])),
);

export function findFontIcon([prefix, name]: readonly [prefix: string, name: string]): IconDefinition | undefined {
  return byName.get(`${prefix} ${name}`);
}
