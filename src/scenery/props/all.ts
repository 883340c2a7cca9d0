/** Every prop module registers its art when it loads; a module that is missing here is never drawn. */
import "./park";
import "./egypt";
import "./candy";
import "./chocolate";
import "./dragonSkull";
import "./ballBambooSkyflower";
import "./graveyard";
import "./hauntedCarnival";
import "./ice";
import "./music";
import "./robot";
import "./savanna";
import "./space";
import "./underwater";
import "./wildWest";
