// Stands in the head of the web app's page, and runs before anything is downloaded.
import { askForFirstScreen } from '../start/early-questions';
import { watchLibrary } from '../start/library-watch';
import { fetchLanguages, likelyLanguages } from '../start/likely-languages';
import { fetchForStation } from '../start/station-scripts';

const languages = likelyLanguages();
watchLibrary(languages);
fetchLanguages(languages);
askForFirstScreen();
fetchForStation();
